namespace BrixEngine.Grid;

/// <summary>The way over an empty map: diagonally as far as that helps, then straight.</summary>
public sealed class DiagonalHeuristic : AStarHeuristic
{
    public float getEstimatedDistanceToGoal(int startX, int startY, int goalX, int goalY)
    {
        var (dx, dy) = (Math.Abs(startX - goalX), Math.Abs(startY - goalY));
        var diagonal = Math.Min(dx, dy);
        return (float)(Math.Sqrt(2) * diagonal + (dx + dy - 2 * diagonal));
    }
}
