/*
 * Builds a band of two vertices for each point, spread sideways so that it faces the camera. Draw
 * rebuilds the band for the camera it is given, through BuildBand, which has MakeRoom size the
 * arrays first. Place turns points into world space, for the band and the bounds alike.
 */
using System.Numerics;

namespace Stage;

/// <summary>Shows a line through points as a band that always faces the camera.</summary>
public sealed class LineRenderer : Renderer
{
    private readonly Mesh band = new("line") { IsDynamic = true };

    public LineRenderer() => SharedMaterials = [StandardMaterials.Sprite];

    /// <summary>The line's points; in the object's space unless <see cref="UsesWorldSpace"/>.</summary>
    public List<Vector3> Points { get; set; } = [];

    public bool UsesWorldSpace { get; set; } = true;

    /// <summary>Whether the last point is joined to the first.</summary>
    public bool IsClosed { get; set; }

    public float StartWidth { get; set; } = 0.1f;

    public float EndWidth { get; set; } = 0.1f;

    public Color StartColor { get; set; } = Color.White;

    public Color EndColor { get; set; } = Color.White;

    /// <summary>World units that the texture covers along the line; 0 for the whole line.</summary>
    public float TextureLength { get; set; }

    public override Bounds Bounds
    {
        get
        {
            if (Points.Count == 0)
                return new Bounds(Transform.Position, Transform.Position);
            var box = new Bounds(Place(0), Place(0));
            for (var i = 1; i < Points.Count; i++)
                box = box.Including(Place(i));
            // Half the greater width on every axis, as the band may spread in any direction.
            var margin = new Vector3(MathF.Max(StartWidth, EndWidth) / 2);
            return new Bounds(box.Min - margin, box.Max + margin);
        }
    }

    protected internal override void Draw(DrawQueue queue, Camera camera)
    {
        // A line needs two points; this also keeps the division by count - 1 in BuildBand away
        // from zero.
        if (Points.Count < 2)
            return;
        BuildBand(camera);
        // The vertices are already in world space, so the object's own transform must not be
        // applied again.
        AddSlots(queue, camera, new DrawItem { Mesh = band, World = Matrix4x4.Identity });
    }

    protected internal override void Free()
    {
        base.Free();
        // The band belongs to this renderer alone and goes with it.
        StageObject.DestroyNow(band);
    }

    private Vector3 Place(int index) => UsesWorldSpace ? Points[index] : Transform.ToWorldPoint(Points[index]);

    private void BuildBand(Camera camera)
    {
        // A closed line repeats its first point at the end, since the two ends need different
        // colours, widths and texture places.
        var count = Points.Count + (IsClosed ? 1 : 0);
        MakeRoom(count);
        var length = 0f;
        for (var i = 0; i < count; i++)
        {
            var here = Place(i % Points.Count);
            var before = i > 0 ? Place(i - 1) : IsClosed ? Place(Points.Count - 1) : here;
            // Neighbours wrap round on a closed line. With 4 points, i = 0 and i = 4 both lie at
            // point 0 between points 3 and 1, so they get the same side and the seam meets.
            var after = i + 1 < count ? Place((i + 1) % Points.Count) : IsClosed ? Place(1) : here;
            var toCamera = camera.IsOrthographic ? -camera.Transform.Forward : camera.Transform.Position - here;
            var side = Vector3.Cross(after - before, toCamera);
            // The cross product vanishes where neighbours coincide or the line runs straight at
            // the camera; normalizing it would give NaN.
            side = side.LengthSquared() > 1e-12f ? Vector3.Normalize(side) : Vector3.UnitY;

            if (i > 0)
                length += Vector3.Distance(before, here);
            var share = i / (count - 1f);
            var half = side * (StartWidth + (EndWidth - StartWidth) * share) / 2;
            (band.Vertices[2 * i], band.Vertices[2 * i + 1]) = (here - half, here + half);
            band.Colors[2 * i] = band.Colors[2 * i + 1] = (Color32)Color.Lerp(StartColor, EndColor, share);
            var along = TextureLength > 0 ? length / TextureLength : share;
            (band.Uv[2 * i], band.Uv[2 * i + 1]) = (new Vector2(along, 0), new Vector2(along, 1));
        }
        band.MarkChanged();
    }

    private void MakeRoom(int points)
    {
        // The indices depend only on the number of points, so they are kept while it stays.
        // VertexCount starts at -1, so the first call makes the arrays.
        if (band.VertexCount == points * 2)
            return;
        band.VertexCount = points * 2;
        (band.Vertices, band.Uv, band.Colors) = (new Vector3[points * 2], new Vector2[points * 2], new Color32[points * 2]);
        band.Indices = new int[(points - 1) * 6];
        for (var i = 0; i < points - 1; i++)
        {
            // Section i uses vertices 2i to 2i + 3, the last two shared with the next section:
            // section 1 gets 2, 3, 5 and 2, 5, 4.
            ReadOnlySpan<int> quad = [0, 1, 3, 0, 3, 2];
            for (var k = 0; k < 6; k++)
                band.Indices[i * 6 + k] = i * 2 + quad[k];
        }
    }
}
