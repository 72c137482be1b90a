namespace BrixEngine.Grid;

/// <summary>A square of the map that was free when its tile was read, with what the last search has noted on it.</summary>
public sealed class AStarCell(int x, int y, byte cellType = AStarCell.Free) : IComparable<AStarCell>
{
    public const byte Free = 0, Obstacle = 1;

    private const float Unreached = 2147483648f;

    private byte m_cellType = cellType;

    public float distanceFromStart { get; set; } = Unreached;

    public float heuristicDistanceFromGoal { get; set; }

    public AStarCell? previousCell { get; set; }

    public byte CellType
    {
        set => m_cellType = value;
    }

    /// <summary>The set that holds the cell, and where; the set's business.</summary>
    internal (CellSet? Set, int Slot) Home;

    public static bool isObstacle(AStarCell? cell) => cell is null || cell.isObstacle();

    public bool isObstacle() => m_cellType == Obstacle;

    public int getX() => x;

    public int getY() => y;

    public Point getPoint() => new(x, y);

    public void reset() => (distanceFromStart, heuristicDistanceFromGoal, previousCell) = (Unreached, 0, null);

    public bool Equals(AStarCell other) => getPoint() == other.getPoint();

    /// <summary>By the estimated length of the whole path, then by the cells' numbers: the same search always gives the same path.</summary>
    public int CompareTo(AStarCell? other)
    {
        var (own, others) = (distanceFromStart + heuristicDistanceFromGoal, other!.distanceFromStart + other.heuristicDistanceFromGoal);
        if (own != others)
            return own < others ? -1 : 1;

        return AStarMap.makeCellId(x, y).CompareTo(AStarMap.makeCellId(other.getX(), other.getY()));
    }
}
