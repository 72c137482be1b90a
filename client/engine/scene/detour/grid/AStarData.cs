namespace BrixEngine.Grid;

/// <summary>The grid of one tile: for each square whether it is blocked, and its height.</summary>
/// <remarks>Its bytes, little-endian: width, height, the size of a cell, and row by row a byte (1 for an obstacle) and a height.</remarks>
public class AStarData(int width, int height, float cellSize)
{
    private const int HeadBytes = 12, CellBytes = 5;

    /// <summary>Rays move on by a hundredth of a unit at a time, which has to be small within a cell and to count beside its size.</summary>
    private const float MinCellSize = 0.05f, MaxCellSize = 100;

    private readonly byte[,] obstacleInfo = new byte[height, width];
    private readonly float[,] heightInfo = new float[height, width];
    private readonly byte[,] m_mapObstacleOriginalInfo = new byte[height, width];

    public int widthInCells => width;

    public int heightInCells => height;

    public float cellSize { get; } = cellSize;

    /// <summary>Reads a tile; none when the bytes do not fit its size, or the size or a height is impossible.</summary>
    public static AStarData? Parse(byte[] bytes)
    {
        if (bytes.Length < HeadBytes)
            return null;

        using var reader = new BinaryReader(new MemoryStream(bytes));
        var (width, height, cellSize) = (reader.ReadInt32(), reader.ReadInt32(), reader.ReadSingle());
        if (width <= 0 || height <= 0 || Math.DivRem(bytes.Length - HeadBytes, CellBytes) != ((long)width * height, 0) || cellSize is not (>= MinCellSize and <= MaxCellSize))
            return null;

        var data = new AStarData(width, height, cellSize);
        for (var y = 0; y < height; y++)
            for (var x = 0; x < width; x++)
            {
                data.m_mapObstacleOriginalInfo[y, x] = data.obstacleInfo[y, x] = reader.ReadByte();
                data.heightInfo[y, x] = reader.ReadSingle();
                if (!float.IsFinite(data.heightInfo[y, x]))
                    return null;
            }

        return data;
    }

    public virtual byte getObstacle(int x, int y) => obstacleInfo[y, x];

    public virtual float getHeight(int x, int y) => heightInfo[y, x];

    /// <summary>Frees a square, unless the tile itself blocks it.</summary>
    public void RemoveObstacle(int x, int y)
    {
        if (obstacleInfo[y, x] == AStarCell.Obstacle && m_mapObstacleOriginalInfo[y, x] == AStarCell.Free)
            obstacleInfo[y, x] = AStarCell.Free;
    }
}
