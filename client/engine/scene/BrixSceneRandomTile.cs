/*
 * Builds the ground of a tiled level in stages when the scene is entered. Grids load on their own
 * and go to DetourMgr together once the last has answered. Lightmaps load first among the visible
 * parts, and only when the whole table is filled are the tile templates borrowed and placed under
 * the terrain. Assets are held through one set of loans, which leaving gives back.
 */
using System.Numerics;
using Stage;

namespace BrixEngine.Implement;

/// <summary>Puts a level's ground together from the tiles that the game has listed. The list stays until the game clears it.</summary>
public sealed class BrixSceneRandomTile : BrixSceneComponent
{
    private readonly List<TileData> tileDatas = [];
    private readonly AssetLoans loans = new();
    private Texture?[] lightmaps = [];

    public void Clear() => tileDatas.Clear();

    public void AddTile(TileData tile) => tileDatas.Add(tile);

    public int GetTileCount() => tileDatas.Count;

    public override void OnEnter()
    {
        // Entering again first gives back the loans and lightmaps of the entry before, so that
        // they do not pile up.
        OnLeave();
        if (tileDatas.Count == 0)
            return;

        // The callbacks count against this copy, so AddTile or Clear during the loads cannot shift
        // their totals.
        TileData[] tiles = [.. tileDatas];
        Scene.ExpectDynamicPart();
        LoadGrids(tiles);
        LoadLightmaps(tiles);
    }

    public override void OnLeave()
    {
        // The shared table is cleared only while it still holds exactly these lightmaps; a table
        // filled by somebody else stays.
        if (Lightmaps.Table.SequenceEqual(lightmaps))
            Lightmaps.Table.Clear();

        lightmaps = [];
        loans.GiveBack();
    }

    private void LoadGrids(TileData[] tiles)
    {
        var grids = new List<AStarTile>();
        foreach (var tile in tiles)
        {
            var name = tile.aStarDataName.Replace(".txt", ".bytes");
            loans.Borrow(name, LoadPriority.Default, asset =>
            {
                // An asset that is no TextAsset still adds a tile, with null bytes; otherwise the
                // count would never reach the total and no grid would load.
                grids.Add(new AStarTile(tile.row, tile.col, (asset as TextAsset)?.Bytes) { FileName = name });
                if (grids.Count == tiles.Length)
                    Scene.GetComponent<DetourMgr>()!.LoadAStar(grids);
            });
        }
    }

    private void LoadLightmaps(TileData[] tiles)
    {
        var names = tiles.Select(static tile => tile.litMapName).Distinct().ToList();
        var pending = names.Count;
        lightmaps = new Texture?[names.Count];
        foreach (var (slot, name) in names.Index())
        {
            loans.Borrow(name, LoadPriority.MostPrior, asset =>
            {
                // The slot is fixed by the name's place in the list, not by arrival, because Place
                // uses that same index for the renderers.
                lightmaps[slot] = asset as Texture;
                if (--pending > 0)
                    return;

                Lightmaps.Table.Clear();
                Lightmaps.Table.AddRange(lightmaps);
                LoadTemplates(tiles, names);
            });
        }
    }

    private void LoadTemplates(TileData[] tiles, List<string> lightmapNames)
    {
        var (terrain, tilesLeft) = (Scene.Terrain, tiles.Length);
        foreach (var tile in tiles)
        {
            loans.Borrow(tile.assetName, LoadPriority.MostPrior, asset =>
            {
                if (--tilesLeft < 1)
                    Scene.NotifyLoadDynamicFinished();

                // Who heard that the level is ready may have left it.
                if (asset is SceneObject ground && terrain == Scene.Terrain)
                    Place(ground, tile, lightmapNames.IndexOf(tile.litMapName));
            });
        }
    }

    private void Place(SceneObject ground, TileData tile, int litIndex)
    {
        foreach (var child in ground.Transform)
        {
            if (child.Name.Contains("AStars"))
                child.SceneObject.SetActive(false);
        }

        ground.Transform.SetParent(Scene.Terrain!.Transform, keepWorld: false);
        // Row 0 lies farthest: row 0, column 2 gives x 60 and z 150, while row 4 gives z 30.
        ground.Transform.LocalPosition = new Vector3(tile.col, 0, AStartDetour.ROL_COUNT - tile.row) * AStartDetour.TILE_SIZE;
        ground.Transform.LocalRotation = Quaternion.Identity;
        foreach (var renderer in ground.GetAllInChildren<MeshRenderer>())
        {
            renderer.LightmapIndex = litIndex;
            if (renderer.Get<MeshLightmapSetting>() is not { } setting)
                continue;

            setting.lightmapIndex = litIndex;
            setting.LoadSettings(0);
        }
    }
}
