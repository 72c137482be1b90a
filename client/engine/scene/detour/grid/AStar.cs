using Stage;

namespace BrixEngine.Grid;

/// <summary>Finds the shortest way from cell to cell. The cells carry its notes: one search at a time on a map.</summary>
public sealed class AStar(AStarMap map, AStarHeuristic heuristic)
{
    /// <summary>Nobody asks for the first of these, so they are kept in no order.</summary>
    private readonly CellSet closedList = new(isOrdered: false);

    private readonly CellSet openList = new();

    public static AStarCell? getMinKey(CellSet set) => set.First;

    /// <summary>The way that the search took to the cell, from its start.</summary>
    public static List<Point> reconstructPath(AStarCell cell)
    {
        var path = new List<Point>();
        for (var step = cell; step is not null; step = step.previousCell)
            path.Add(step.getPoint());

        path.Reverse();
        return path;
    }

    /// <summary>The cells from the start to the goal; none when there is no way.</summary>
    public List<Point>? calcShortestPath(int startX, int startY, int goalX, int goalY)
    {
        var (start, goal) = (map.getCell(startX, startY), map.getCell(goalX, goalY));
        if (start is null || start.isObstacle())
            return Fail("start is null");
        if (goal is null || goal.isObstacle())
            return Fail("end is null");

        closedList.Clear();
        openList.Clear();
        start.reset();
        start.distanceFromStart = 0;
        openList.Add(start);
        while (getMinKey(openList) is { } cell)
        {
            if (cell == goal)
                return reconstructPath(cell);

            openList.Remove(cell);
            closedList.Add(cell);
            foreach (var neighbor in map.getNeighborList(cell))
            {
                if (!closedList.Contains(neighbor))
                    Reach(neighbor, cell, goal);
            }
        }

        return Fail("path is null");
    }

    private static List<Point>? Fail(string error)
    {
        Log.Error(error);
        return null;
    }

    private void Reach(AStarCell cell, AStarCell from, AStarCell goal)
    {
        var distance = from.distanceFromStart + AStarMap.getDistanceBetween(from, cell);
        if (openList.Contains(cell))
        {
            if (distance >= cell.distanceFromStart)
                return;
            if (!openList.Remove(cell))
                Log.Error("remove error");
        }

        cell.previousCell = from;
        cell.distanceFromStart = distance;
        cell.heuristicDistanceFromGoal = heuristic.getEstimatedDistanceToGoal(cell.getX(), cell.getY(), goal.getX(), goal.getY());
        openList.Add(cell);
    }
}
