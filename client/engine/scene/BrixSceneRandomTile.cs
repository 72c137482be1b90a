namespace BrixEngine.Implement;

/// <summary>Puts a level's ground together from the tiles that the game has listed.</summary>
public sealed class BrixSceneRandomTile : BrixSceneComponent
{
    private readonly List<TileData> tileDatas = [];

    public void Clear() => tileDatas.Clear();

    public void AddTile(TileData tile) => tileDatas.Add(tile);

    public int GetTileCount() => tileDatas.Count;
}
