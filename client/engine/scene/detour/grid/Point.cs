/*
 * A grid square's column and row, equal by value; its hash is the cell id, so x=3, y=2 gives 3 |
 * 131072 = 131075, and Equals still decides when two hashes coincide.
 */
namespace BrixEngine.Grid;

/// <summary>The column and the row of a square of the map.</summary>
public readonly struct Point(int x, int y) : IEquatable<Point>
{
    public readonly int x = x;
    public readonly int y = y;

    public static bool operator ==(Point a, Point b) => a.Equals(b);

    public static bool operator !=(Point a, Point b) => !a.Equals(b);

    public Point Clone() => this;

    public bool Equals(Point other) => x == other.x && y == other.y;

    public override bool Equals(object? other) => other is Point point && Equals(point);

    public override int GetHashCode() => AStarMap.makeCellId(x, y);

    public override string ToString() => $"[x={x}, y={y}]";
}
