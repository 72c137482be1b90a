namespace BrixEngine.Grid;

/// <summary>Stands where a map has no tile: blocked all over.</summary>
public sealed class AStarDataNull(int width, int height, float cellSize) : AStarData(width, height, cellSize)
{
    public override byte getObstacle(int x, int y) => AStarCell.Obstacle;

    public override float getHeight(int x, int y) => 0;
}
