using System.Numerics;

namespace Stage;

/// <summary>Makes the meshes of sprites: up to eight corners around what is not transparent.</summary>
/// <remarks>Drawing empty corners costs as much as drawing the picture, and a field's diamond fills only half of its rectangle.</remarks>
internal static class SpriteShape
{
    public static Mesh Make(Sprite sprite)
    {
        Span<Vector2> corners = stackalloc Vector2[8];
        var count = FindCorners(sprite.Texture, sprite.Area, corners);
        var mesh = new Mesh(sprite.Name) { Vertices = new Vector3[count], Uv = new Vector2[count], Indices = new int[(count - 2) * 3] };
        var uv = sprite.Uv;
        for (var i = 0; i < count; i++)
        {
            mesh.Vertices[i] = new Vector3((corners[i] - sprite.Pivot) * sprite.Size, 0);
            mesh.Uv[i] = Vector2.Lerp(new Vector2(uv.X, uv.Y), new Vector2(uv.Z, uv.W), corners[i]);
        }
        for (var i = 0; i < count - 2; i++)
            (mesh.Indices[i * 3], mesh.Indices[i * 3 + 1], mesh.Indices[i * 3 + 2]) = (0, i + 1, i + 2);
        return mesh;
    }

    /// <summary>The corners as shares of the sprite's area, clockwise; answers how many there are.</summary>
    private static int FindCorners(Texture texture, Rect area, Span<Vector2> corners)
    {
        if (!Measure(texture, area, out var box, out var diagonals))
        {
            (corners[0], corners[1], corners[2], corners[3]) = (Vector2.Zero, Vector2.UnitY, Vector2.One, Vector2.UnitX);
            return 4;
        }

        // A pixel on each edge touches it between the two cuts, so that the cuts never cross.
        var (left, bottom, right, top) = (box.X, box.Y, box.Z, box.W);
        var (lowSum, highSum, lowDifference, highDifference) = (diagonals.X, diagonals.Y, diagonals.Z, diagonals.W);
        var count = 0;
        Cut(corners, ref count, new(left, bottom), new(lowSum - bottom, bottom), new(left, lowSum - left));
        Cut(corners, ref count, new(left, top), new(left, left - lowDifference), new(top + lowDifference, top));
        Cut(corners, ref count, new(right, top), new(highSum - top, top), new(right, highSum - right));
        Cut(corners, ref count, new(right, bottom), new(right, right - highDifference), new(bottom + highDifference, bottom));
        return count;
    }

    /// <summary>Adds the two ends of the cut instead of the corner, unless that saves next to nothing.</summary>
    private static void Cut(Span<Vector2> corners, ref int count, Vector2 corner, Vector2 from, Vector2 to)
    {
        if (Vector2.DistanceSquared(from, to) < 0.02f)
        {
            corners[count++] = corner;
            return;
        }
        corners[count++] = from;
        corners[count++] = to;
    }

    /// <summary>Finds the extent of what is not transparent, in shares of the area.</summary>
    /// <param name="box">Left, bottom, right, top.</param>
    /// <param name="diagonals">Lowest and highest x + y, lowest and highest x - y.</param>
    private static bool Measure(Texture texture, Rect area, out Vector4 box, out Vector4 diagonals)
    {
        box = diagonals = new Vector4(float.MaxValue, float.MinValue, float.MaxValue, float.MinValue);
        var pixels = texture.Pixels;
        if (pixels is null || area.Width < 16 || area.Height < 16 || area.MinX < 0 || area.MinY < 0 || area.MaxX > texture.Width || area.MaxY > texture.Height)
            return false;
        var (width, height) = ((int)area.Width, (int)area.Height);
        var (low, high) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        for (var y = 0; y < height; y++)
        {
            var row = pixels.AsSpan((((int)area.MinY + y) * texture.Width + (int)area.MinX) * 4, width * 4);
            var (first, last) = (0, width - 1);
            while (first < width && row[first * 4 + 3] == 0)
                first++;
            if (first == width)
                continue;
            while (row[last * 4 + 3] == 0)
                last--;
            // Smoothing spreads a pixel's colour over half of its neighbours.
            var (from, to) = ((first - 0.5f) / width, (last + 1.5f) / width);
            var (under, over) = ((y - 0.5f) / height, (y + 1.5f) / height);
            low = Vector2.Min(low, new Vector2(from, under));
            high = Vector2.Max(high, new Vector2(to, over));
            diagonals = new Vector4(
                MathF.Min(diagonals.X, from + under), MathF.Max(diagonals.Y, to + over),
                MathF.Min(diagonals.Z, from - over), MathF.Max(diagonals.W, to - under));
        }
        (low, high) = (Vector2.Max(low, Vector2.Zero), Vector2.Min(high, Vector2.One));
        box = new Vector4(low, high.X, high.Y);
        return high.X > low.X;
    }
}
