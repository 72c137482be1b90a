using Stage;

namespace BrixEngine.Grid;

/// <summary>A map of tiles of one size, side by side. Only free squares have cells.</summary>
public sealed class AStarMultiTileMap : AStarMap
{
    /// <summary>Row after row: a search looks up each of them eight times.</summary>
    private readonly AStarCell?[] cells;
    private readonly int tileCountX;
    private readonly int tileCountY;
    private readonly AStarDataMgr astarDatas;

    /// <exception cref="InvalidDataException">Not one tile could be read.</exception>
    public AStarMultiTileMap(AStarDataMgr datas, int tileCountX, int tileCountY)
    {
        (astarDatas, this.tileCountX, this.tileCountY) = (datas, tileCountX, tileCountY);
        var first = datas.getAstarData(0, 0) ?? datas.NullTile ?? throw new InvalidDataException("not one tile can be read");
        (XCellCountPerTile, YCellCountPerTile, cellSize) = (first.widthInCells, first.heightInCells, first.cellSize);
        (widthInCells, heightInCells) = (tileCountX * XCellCountPerTile, tileCountY * YCellCountPerTile);
        cells = new AStarCell?[widthInCells * heightInCells];
        checkTiles();
        loadTiles();
    }

    public int XCellCountPerTile { get; }

    public int YCellCountPerTile { get; }

    public override AStarCell? getCell(int x, int y) => Contains(x, y) ? cells[y * widthInCells + x] : null;

    public override float getHeight(int x, int y) => TileAt(x, y)?.getHeight(x % XCellCountPerTile, y % YCellCountPerTile) ?? 0;

    public override void SetObstacle(int x, int y)
    {
        if (getCell(x, y) is { } cell)
            cell.CellType = AStarCell.Obstacle;
        else if (Contains(x, y))
            cells[y * widthInCells + x] = new AStarCell(x, y, AStarCell.Obstacle);
    }

    /// <summary>Reports the first tile that does not fit.</summary>
    private void checkTiles()
    {
        for (var row = 0; row < tileCountY; row++)
            for (var column = 0; column < tileCountX; column++)
            {
                var tile = astarDatas.getAstarData(row, column);
                if (tile?.widthInCells == XCellCountPerTile && tile.heightInCells == YCellCountPerTile)
                    continue;

                Log.Error($"{(tile is null ? "tile invalid:" : "tile size invalid:")}{row},{column}");
                return;
            }
    }

    private void loadTiles()
    {
        for (var y = 0; y < heightInCells; y++)
            for (var x = 0; x < widthInCells; x++)
            {
                if (TileAt(x, y)?.getObstacle(x % XCellCountPerTile, y % YCellCountPerTile) is not (null or AStarCell.Obstacle))
                    cells[y * widthInCells + x] = new AStarCell(x, y);
            }
    }

    /// <summary>The tile that has the square; none outside the map, and beyond the end of a tile that is too small.</summary>
    private AStarData? TileAt(int x, int y)
    {
        var tile = Contains(x, y) ? astarDatas.getAstarData(y / YCellCountPerTile, x / XCellCountPerTile) : null;
        return x % XCellCountPerTile < tile?.widthInCells && y % YCellCountPerTile < tile.heightInCells ? tile : null;
    }
}
