using System.Numerics;

namespace Builder.Levels;

/// <summary>Writes the grid on which ways through a tile are found.</summary>
internal static class TileGrid
{
    /// <param name="cellAt">Whether a column and a row are blocked, and how high they lie.</param>
    public static byte[] Write(int width, int height, float cellSize, Func<int, int, (bool IsBlocked, float Height)> cellAt)
    {
        var stream = new MemoryStream();
        var to = new BinaryWriter(stream);
        to.Write(width);
        to.Write(height);
        to.Write(cellSize);
        for (var row = 0; row < height; row++)
            for (var column = 0; column < width; column++)
            {
                var cell = cellAt(column, row);
                to.Write(cell.IsBlocked);
                to.Write(cell.Height);
            }
        return stream.ToArray();
    }

    /// <summary>The grid of a chunk; its rows count from the far edge.</summary>
    public static byte[] Write(LandSource land, Relief relief, int chunk, List<Area> obstacles)
    {
        var (cellSize, anchor) = (land.TileCellSize!.Value, land.AnchorOf(chunk));
        var counts = Vector2.Round(land.ChunkSize / cellSize);
        return Write((int)counts.X, (int)counts.Y, cellSize, (column, row) =>
        {
            var place = new Vector2(anchor.X + (column + 0.5f) * cellSize, anchor.Z - (row + 0.5f) * cellSize);
            return (obstacles.Exists(obstacle => obstacle.DepthAt(place) > -land.WalkerRadius), relief.HeightAt(place));
        });
    }
}
