using System.Numerics;

namespace Plotmere;

/// <content>Cells and places in the world.</content>
public sealed partial class TiledMod
{
    private const float PixelsPerUnit = 100;

    /// <summary>The middle of a building of w times h cells in the world.</summary>
    public Vector3 TiledPos2WorldPos(int x, int y, int w, int h)
    {
        var (width, height) = (TiledConfig.CHIP_Width, TiledConfig.CHIP_Height);
        var evenRow = (y & 1) == 0;
        var centreX = width * (x + (y & 1)) + (evenRow ? width / 2 : 0);
        var centreY = height * ((-y - 1) >> 1) + (evenRow ? height / 2 : 0);
        var (offsetX, offsetY) = FromLeftCorner(w, h);
        return new Vector3((centreX + offsetX) / PixelsPerUnit, (centreY + offsetY) / PixelsPerUnit, 0);
    }

    /// <summary>The cell under a point of the world.</summary>
    public Vector3 WorldPos2TiledPos(float worldX, float worldY)
    {
        var (pixelX, pixelY) = (worldX * PixelsPerUnit, worldY * -PixelsPerUnit);
        float halfWidth = TiledConfig.CHIP_Width >> 1, halfHeight = TiledConfig.CHIP_Height >> 1;
        var slope = (float)TiledConfig.CHIP_Height / TiledConfig.CHIP_Width;

        // The plane is cut into boxes of half a cell's size. One of the two diagonals parts each box between two cells.
        var (column, row) = ((int)(pixelX / halfWidth), (int)(pixelY / halfHeight));
        var (inBoxX, inBoxY) = (pixelX % halfWidth, pixelY % halfHeight);
        if (((column ^ row) & 1) == 0)
        {
            if (inBoxY / (halfWidth - inBoxX) > slope)
            {
                column++;
                row++;
            }
        }
        else if (inBoxY / inBoxX <= slope)
        {
            column++;
        }
        else
        {
            row++;
        }

        return new Vector3((int)((column - 1) * 0.5f), row - 1, 0);
    }

    /// <summary>The left corner cell of a building of w times h cells whose middle is at a point of the world.</summary>
    public Vector3 WorldPos2TiledPos(float worldX, float worldY, int w, int h)
    {
        var (offsetX, offsetY) = FromLeftCorner(w, h);
        return WorldPos2TiledPos(worldX - offsetX / PixelsPerUnit, worldY - offsetY / PixelsPerUnit);
    }

    /// <summary>The nearest place at which a building of w times h cells fits the grid.</summary>
    public Vector3 CorrectionWorldPos(float worldX, float worldY, int w, int h)
    {
        var cell = WorldPos2TiledPos(worldX, worldY, w, h);
        return TiledPos2WorldPos((int)cell.X, (int)cell.Y, w, h);
    }

    public Point GetTiledRightUpPos(int x, int y, int n) => new(StepsRight(x, y, n), y - n);

    public Point GetTiledRightUpPos(Point pos, int n) => GetTiledRightUpPos(pos.X, pos.Y, n);

    public Point GetTiledRightDownPos(int x, int y, int n) => new(StepsRight(x, y, n), y + n);

    public Point GetTiledRightDownPos(Point pos, int n) => GetTiledRightDownPos(pos.X, pos.Y, n);

    public Point GetTiledLeftUpPos(int x, int y, int n) => new(StepsLeft(x, y, n), y - n);

    public Point GetTiledLeftDownPos(int x, int y, int n) => new(StepsLeft(x, y, n), y + n);

    /// <summary>The cells of a building, one column after the other.</summary>
    public Point[] GetBuildingPosData(int x, int y, int w, int h)
    {
        var cells = new Point[w * h];
        for (var i = 0; i < w; i++)
        {
            var first = GetTiledRightUpPos(x, y, i);
            for (var j = 0; j < h; j++)
                cells[i * h + j] = GetTiledRightDownPos(first, j);
        }

        return cells;
    }

    /// <summary>The cells of a building, one row after the other.</summary>
    public Point[] GetBuildingPosDataByRow(int x, int y, int w, int h)
    {
        var cells = new Point[w * h];
        for (var i = 0; i < h; i++)
        {
            var first = GetTiledRightDownPos(x, y, i);
            for (var j = 0; j < w; j++)
                cells[i * w + j] = GetTiledRightUpPos(first, j);
        }

        return cells;
    }

    /// <summary>From the middle of a building's left corner cell to the middle of the building, in pixels with y upward.</summary>
    private static (int X, int Y) FromLeftCorner(int w, int h)
    {
        var (quarterWidth, quarterHeight) = (TiledConfig.CHIP_Width >> 2, TiledConfig.CHIP_Height >> 2);
        return (quarterWidth * (w - 1) + quarterWidth * (h - 1), quarterHeight * (w - 1) + quarterHeight * (1 - h));
    }

    // Every second diagonal step changes the column; which one depends on the row it starts from.
    private static int StepsRight(int x, int y, int n) => (y & 1) != 0 ? x + ((n + 1) >> 1) : x + (n >> 1);

    private static int StepsLeft(int x, int y, int n) => (y & 1) != 0 ? x - (n >> 1) : x - ((n + 1) >> 1);
}
