/*
 * Keeps the places where its object was as a ring of ageing points and draws them as a band of
 * rectangles turned towards the camera. While active it is listed in Particles, whose Step ages
 * the points, drops those past Life and sets down a new one once the object has gone far enough.
 * Draw fills the mesh from the oldest point to the newest, and on to the object while the trail is
 * emitting. Points are reached through At, since the ring may begin anywhere in the array.
 */
using System.Numerics;

namespace Stage;

/// <summary>Draws a band where its object has been.</summary>
public sealed class TrailRenderer : Renderer
{
    private readonly ParticleMesh mesh = new();
    // A ring: the oldest point stands at the start.
    private Point[] points = new Point[32];
    private int start, count;

    public TrailRenderer() => SharedMaterials = [StandardMaterials.Sprite];

    /// <summary>Seconds until a piece of the trail is gone.</summary>
    public float Life { get; set; } = 0.5f;

    public float StartWidth { get; set; } = 0.2f;

    public float EndWidth { get; set; }

    /// <summary>Colours from the object to the end of the trail.</summary>
    public Color[] Colors { get; set; } = [Color.White, new(1, 1, 1, 0)];

    /// <summary>The way between two points.</summary>
    public float MinDistance { get; set; } = 0.05f;

    public bool UsesRealTime { get; set; }

    /// <summary>Whether the trail grows; switched off, it fades away.</summary>
    public bool IsEmitting { get; set; } = true;

    public override Bounds Bounds
    {
        get
        {
            var box = new Bounds(Transform.Position, Transform.Position);
            for (var i = 0; i < count; i++)
                box = box.Including(At(i).Position);
            var margin = new Vector3(MathF.Max(StartWidth, EndWidth) / 2);
            return new Bounds(box.Min - margin, box.Max + margin);
        }
    }

    internal void Step()
    {
        var delta = UsesRealTime ? Time.UnscaledDelta : Time.Delta;
        for (var i = 0; i < count; i++)
            At(i).Age += delta;
        // All points age alike and new ones join at the end, so the expired ones stand together at
        // the start.
        while (count > 0 && At(0).Age >= Life)
        {
            start = (start + 1) % points.Length;
            count--;
        }
        // The distance is taken from the newest point; with no points, the test of count keeps At
        // from getting index -1.
        if (IsEmitting && (count == 0 || Vector3.Distance(At(count - 1).Position, Transform.Position) >= MinDistance))
            Add(Transform.Position);
    }

    protected internal override void Draw(DrawQueue queue, Camera camera)
    {
        // The band ends at the object itself, not at the last point that was set down.
        var total = count + (IsEmitting ? 1 : 0);
        if (total < 2)
            return;
        mesh.Begin(total - 1);
        var (lastLeft, lastRight, lastColor, lastShare) = (Vector3.Zero, Vector3.Zero, Color32.White, 0f);
        for (var i = 0; i < total; i++)
        {
            var here = PositionOf(i);
            // The direction runs from the point before to the point after; at either end the point
            // itself stands in for the missing neighbour.
            var way = PositionOf(Math.Min(i + 1, total - 1)) - PositionOf(Math.Max(i - 1, 0));
            var toCamera = camera.IsOrthographic ? -camera.Transform.Forward : camera.Transform.Position - here;
            var side = Vector3.Cross(way, toCamera);
            // Where the trail stands still or runs straight at the camera there is no side: the
            // width falls to 0, as Normalize would give NaN.
            side = side.LengthSquared() > 1e-12f ? Vector3.Normalize(side) : Vector3.Zero;
            var share = i < count ? MathF.Min(1, At(i).Age / Life) : 0;
            side *= (StartWidth + (EndWidth - StartWidth) * share) / 2;
            var (left, right, color) = (here - side, here + side, (Color32)OverLife.At(Colors, share));
            // Across the texture u goes from 1 at the object to 0 at the end of life; a point at
            // half its Life has 0.5.
            if (i > 0)
                mesh.Add(lastLeft, lastRight, right, left, new Vector4(1 - lastShare, 0, 1 - share, 1), lastColor, color);
            (lastLeft, lastRight, lastColor, lastShare) = (left, right, color, share);
        }
        mesh.End();
        AddSlots(queue, camera, new DrawItem { Mesh = mesh.Mesh, World = Matrix4x4.Identity });
    }

    internal override void Activated()
    {
        base.Activated();
        Particles.Add(this);
        // Otherwise a band would join the place where the object was switched off to the one where
        // it appears again.
        count = 0;
    }

    internal override void Deactivated()
    {
        Particles.Remove(this);
        base.Deactivated();
    }

    protected internal override void Free()
    {
        base.Free();
        DestroyNow(mesh.Mesh);
    }

    private ref Point At(int index) => ref points[(start + index) % points.Length];

    private Vector3 PositionOf(int index) => index < count ? At(index).Position : Transform.Position;

    private void Add(Vector3 position)
    {
        if (count == points.Length)
        {
            // The copy puts the oldest point at 0: At wraps by the array's length, so points that
            // had wrapped would be missed in a longer array.
            var more = new Point[count * 2];
            for (var i = 0; i < count; i++)
                more[i] = At(i);
            (points, start) = (more, 0);
        }
        // Counted first, so that At finds the new slot: with start 30 of 32 and count now 5, that
        // is slot 2.
        count++;
        At(count - 1) = new Point { Position = position };
    }

    private struct Point
    {
        public Vector3 Position;
        public float Age;
    }
}
