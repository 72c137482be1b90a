namespace BrixEngine.Grid;

/// <summary>Guesses the rest of a way, in cells. The search finds the shortest one as long as the guess is never too long.</summary>
public interface AStarHeuristic
{
    float getEstimatedDistanceToGoal(int startX, int startY, int goalX, int goalY);
}
