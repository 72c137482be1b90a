using System.Numerics;
using Stage;

namespace BrixEngine.Grid;

/// <summary>Finds ways between points of a map that are as straight as its cells allow.</summary>
public sealed class PathFinder(AStarMap map)
{
    /// <summary>How far a ray is pushed over a border, and twice that how far it stays before one.</summary>
    private const float Nudge = 0.01f;

    private readonly Logger log = new();
    private readonly AStar search = new(map, new DiagonalHeuristic());

    /// <summary>The cell around the point; one far outside any map for what is no point.</summary>
    public static Point posToCell(Vector2 pos, float cellSize) => float.IsNaN(pos.X + pos.Y)
        ? new(int.MinValue, int.MinValue)
        : new((int)MathF.Floor(pos.X / cellSize), (int)MathF.Floor(pos.Y / cellSize));

    /// <summary>The centre of the cell.</summary>
    public static Vector2 cellToPos(Point cell, float cellSize) => new Vector2(cell.x + 0.5f, cell.y + 0.5f) * cellSize;

    /// <summary>The first point in another cell, going in a direction of length 1.</summary>
    public static Vector2 getNextPos(Vector2 pos, Vector2 dir, float cellSize)
    {
        if (!float.IsNormal(dir.LengthSquared()))
            return pos;

        var cell = posToCell(pos, cellSize);
        pos += dir * MathF.Min(ToBorder(pos.X, dir.X, cell.x, cellSize), ToBorder(pos.Y, dir.Y, cell.y, cellSize));
        while (posToCell(pos, cellSize) == cell)
            pos += dir * Nudge;

        return pos;
    }

    public static Vector2 getNextPosBeforeNextCell(Vector2 pos, Vector2 dir, float cellSize) => getNextPos(pos, dir, cellSize) - dir * (2 * Nudge);

    /// <summary>A free cell at the point or very near it.</summary>
    public Point? getCellWithErrorTolerate(float x, float y)
    {
        var e = map.getErrorTolerate();
        foreach (var probe in (ReadOnlySpan<Vector2>)[new(x + e, y + e), new(x - e, y - e), new(x + e, y - e), new(x - e, y + e)])
        {
            if (posToCell(probe, map.getCellSize()) is var cell && IsFree(cell.x, cell.y))
                return cell;
        }

        return null;
    }

    /// <summary>The corners of a way with its start and goal; none when there is no way.</summary>
    public List<Vector2>? findStraightPath(Vector2 start, Vector2 goal, float cellSize)
    {
        if (getCellWithErrorTolerate(start.X, start.Y) is not { } first)
            return null;
        if (lineClear(start, goal, cellSize))
            return [start, goal];

        log.addToLog("AStar Heuristic initializing...");
        log.addToLog("AStar initializing...");
        log.addToLog("Calculating shortest path with AStar...");
        var last = posToCell(goal, cellSize);
        if (search.calcShortestPath(first.x, first.y, last.x, last.y) is not { Count: > 0 } cells)
            return null;
        if (cells.Count == 1)
            return [start, goal];

        log.addToLog("Calculating optimized waypoints...");
        var began = Time.RealNow;
        var path = calcStraightPath([start, .. Crossings(cells, cellSize), goal], cellSize);
        log.addToLog($"Time to calculate waypoints: {(long)((Time.RealNow - began) * 1000)} ms");
        return path;
    }

    /// <summary>Leaves out every point that one can see past.</summary>
    public List<Vector2> calcStraightPath(List<Vector2> path, float cellSize)
    {
        if (path.Count <= 2)
            return path;

        List<Vector2> straight = [path[0]];
        for (var i = 1; i < path.Count; i++)
        {
            if (!lineClear(straight[^1], path[i], cellSize))
                straight.Add(path[i - 1]);
        }

        straight.Add(path[^1]);
        return straight;
    }

    public bool lineClear(Vector2 a, Vector2 b, float cellSize) => raycast(a, b, cellSize) == posToCell(b, cellSize);

    public bool canWalkToNextCell(Point a, Point b) => IsFree(b.x, b.y) && (a.x == b.x || a.y == b.y || IsFree(a.x, b.y) || IsFree(b.x, a.y));

    /// <summary>The last cell that one reaches on the straight line.</summary>
    public Point raycast(Vector2 start, Vector2 goal, float cellSize)
    {
        var (current, last) = (posToCell(start, cellSize), posToCell(goal, cellSize));
        if (!IsFree(current.x, current.y))
            return current;

        // From border to border as getNextPos goes, but all measured from the start: straightening a long path takes a ray for each of its points.
        var (dir, reach) = (Vector2.Normalize(goal - start), Vector2.Distance(start, goal));
        var (toColumn, toRow) = (ToBorder(start.X, dir.X, current.x, cellSize), ToBorder(start.Y, dir.Y, current.y, cellSize));
        var (columnLength, rowLength) = (cellSize / MathF.Abs(dir.X), cellSize / MathF.Abs(dir.Y));
        var (stepX, stepY) = (dir.X > 0 ? 1 : -1, dir.Y > 0 ? 1 : -1);
        while (current != last && (toColumn < reach || toRow < reach))
        {
            var (leavesColumn, leavesRow) = (toColumn <= toRow + Nudge, toRow <= toColumn + Nudge);
            var next = new Point(current.x + (leavesColumn ? stepX : 0), current.y + (leavesRow ? stepY : 0));
            if (next == current || !canWalkToNextCell(current, next))
                break;

            current = next;
            toColumn += leavesColumn ? columnLength : 0;
            toRow += leavesRow ? rowLength : 0;
        }

        return current;
    }

    /// <summary>The way to the border of a column or row. A point on the border is 0 away from it: taking the other axis then would leap over cells.</summary>
    private static float ToBorder(float at, float speed, int index, float cellSize) =>
        speed == 0 ? float.PositiveInfinity : MathF.Abs(((speed > 0 ? index + 1 : index) * cellSize - at) / speed);

    /// <summary>For each step from cell to cell, a point just before the border and one just behind it.</summary>
    private IEnumerable<Vector2> Crossings(List<Point> cells, float cellSize)
    {
        for (var i = 1; i < cells.Count; i++)
        {
            var (from, to) = (cellToPos(cells[i - 1], cellSize), cellToPos(cells[i], cellSize));
            var (middle, step) = ((from + to) / 2, Vector2.Normalize(to - from) * map.getErrorTolerate());
            yield return middle - step;
            yield return middle + step;
        }
    }

    private bool IsFree(int x, int y) => !AStarCell.isObstacle(map.getCell(x, y));
}
