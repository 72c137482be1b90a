namespace BrixEngine.Grid;

/// <summary>The tiles of one map, by row and column.</summary>
public sealed class AStarDataMgr
{
    private readonly Dictionary<int, AStarData?> astarDatas = [];
    private AStarDataNull? _nullTile;

    /// <summary>What stands for missing tiles, of the size of the first that could be read.</summary>
    public AStarData? NullTile => _nullTile;

    public static int makeTileId(int row, int column) => row | (column << 16);

    /// <summary>Reads a tile, unless its place is taken. Answers false when it cannot be read.</summary>
    public bool initData(int tileRol, int tileCol, byte[] bytes)
    {
        var id = makeTileId(tileRol, tileCol);
        if (astarDatas.ContainsKey(id))
            return true;

        if ((astarDatas[id] = AStarData.Parse(bytes)) is not { } data)
            return false;

        _nullTile ??= new AStarDataNull(data.widthInCells, data.heightInCells, data.cellSize);
        return true;
    }

    /// <summary>The tile; the blocked one where none was given, and none where it could not be read.</summary>
    public AStarData? getAstarData(int tileRol, int tileCol) => astarDatas.GetValueOrDefault(makeTileId(tileRol, tileCol), _nullTile);
}
