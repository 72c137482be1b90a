namespace BrixEngine.Grid;

/// <summary>A grid of square cells to search on.</summary>
public abstract class AStarMap
{
    public const float SQRT2 = 1.4142135f;
    public const float ERROR_TOLERATE_RATIO = 0.1f;

    private readonly List<AStarCell> neighbors = [];

    public int widthInCells { get; protected init; }

    public int heightInCells { get; protected init; }

    protected float cellSize { get; init; }

    protected float errorTolerate => cellSize * ERROR_TOLERATE_RATIO;

    public static int makeCellId(int x, int y) => x | (y << 16);

    /// <summary>The length of the step between two neighbours, in cells.</summary>
    public static float getDistanceBetween(AStarCell a, AStarCell b) => a.getX() == b.getX() || a.getY() == b.getY() ? 1 : SQRT2;

    /// <summary>None outside the map, and where the ground itself is blocked.</summary>
    public abstract AStarCell? getCell(int x, int y);

    public abstract float getHeight(int x, int y);

    public abstract void SetObstacle(int x, int y);

    public float getCellSize() => cellSize;

    /// <summary>How far beside a free cell a start may lie.</summary>
    public float getErrorTolerate() => errorTolerate;

    public void RemoveObstacle(int x, int y) => getCell(x, y)?.CellType = AStarCell.Free;

    /// <summary>The free cells one step away, good until the next call. A diagonal step needs a free cell on one of its sides.</summary>
    public List<AStarCell> getNeighborList(AStarCell cell)
    {
        var (x, y) = (cell.getX(), cell.getY());
        neighbors.Clear();
        var (up, right, down, left) = (Take(x, y - 1), Take(x + 1, y), Take(x, y + 1), Take(x - 1, y));
        if (up || right)
            Take(x + 1, y - 1);
        if (down || right)
            Take(x + 1, y + 1);
        if (left || down)
            Take(x - 1, y + 1);
        if (left || up)
            Take(x - 1, y - 1);

        return neighbors;
    }

    protected bool Contains(int x, int y) => x >= 0 && x < widthInCells && y >= 0 && y < heightInCells;

    private bool Take(int x, int y)
    {
        if (getCell(x, y) is not { } cell || cell.isObstacle())
            return false;

        neighbors.Add(cell);
        return true;
    }
}
