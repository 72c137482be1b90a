using System.Numerics;

namespace Stage;

/// <summary>Cuts a piece of a turn out of a rectangle, like a clock's hand does.</summary>
internal static class RadialFill
{
    public static void Add(MeshBuilder mesh, Vector4 area, Vector4 uv, Color32 color, FillMethod method, int origin, float amount, bool isClockwise)
    {
        // All in shares of the rectangle. Angles are quarter turns, clockwise from straight up.
        var (center, start, sweep) = method switch
        {
            FillMethod.Radial90 => (Corner(origin), origin, 1f),
            FillMethod.Radial180 => (Edge(origin), (origin + 3) % 4, 2f),
            _ => (new Vector2(0.5f), (origin + 2) % 4, 4f),
        };
        var from = isClockwise ? start : start + sweep * (1 - amount);
        var to = isClockwise ? start + sweep * amount : start + sweep;
        if (method == FillMethod.Radial360 && !isClockwise)
            (from, to) = (start - sweep * amount, start);

        var hub = Vertex(center);
        var last = Vertex(Hit(center, from));
        // A bend at every corner of the rectangle that the hand passes.
        Span<float> corners = stackalloc float[4];
        var count = 0;
        for (var i = 0; i < 4; i++)
        {
            var direction = Corner(i) - center;
            if (direction.LengthSquared() < 0.01f)
                continue;
            var angle = MathF.Atan2(direction.X, direction.Y) / (MathF.PI / 2);
            angle += 4 * MathF.Ceiling((from - angle) / 4);
            if (angle > from + 1e-4f && angle < to - 1e-4f)
                corners[count++] = angle;
        }
        corners[..count].Sort();
        for (var i = 0; i <= count; i++)
        {
            var next = Vertex(Hit(center, i < count ? corners[i] : to));
            var first = mesh.VertexCount;
            mesh.AddVertex(hub);
            mesh.AddVertex(last);
            mesh.AddVertex(next);
            mesh.AddTriangle(first, first + 1, first + 2);
            last = next;
        }

        UIVertex Vertex(Vector2 share) => new(
            new Vector3(area.X + (area.Z - area.X) * share.X, area.Y + (area.W - area.Y) * share.Y, 0),
            color,
            new Vector2(uv.X + (uv.Z - uv.X) * share.X, uv.Y + (uv.W - uv.Y) * share.Y));
    }

    /// <summary>Clockwise from the lower left.</summary>
    private static Vector2 Corner(int index) => index switch
    {
        0 => new(0, 0),
        1 => new(0, 1),
        2 => new(1, 1),
        _ => new(1, 0),
    };

    /// <summary>The middles of the edges, clockwise from the bottom.</summary>
    private static Vector2 Edge(int index) => index switch
    {
        0 => new(0.5f, 0),
        1 => new(0, 0.5f),
        2 => new(0.5f, 1),
        _ => new(1, 0.5f),
    };

    /// <summary>Where the hand leaves the unit square.</summary>
    private static Vector2 Hit(Vector2 center, float quarters)
    {
        var (x, y) = MathF.SinCos(quarters * MathF.PI / 2);
        var reach = 2f;
        if (MathF.Abs(x) > 1e-5f)
            reach = Math.Min(reach, ((x > 0 ? 1 : 0) - center.X) / x);
        if (MathF.Abs(y) > 1e-5f)
            reach = Math.Min(reach, ((y > 0 ? 1 : 0) - center.Y) / y);
        return center + new Vector2(x, y) * reach;
    }
}
