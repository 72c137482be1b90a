using System.Numerics;
using Stage;

namespace Tests.Gallery;

/// <summary>Draws a curve, and a ball that moves along it again and again.</summary>
internal sealed class CurvePlot : Graphic
{
    private const int Steps = 40;

    public Curve Curve { get; set; } = Curve.Line(0, 1);

    public Graphic? Ball { get; set; }

    protected internal override void OnUpdate()
    {
        // A pause at the end, so that the eye sees where it came to rest.
        var time = Math.Min(1, (float)(Time.Now % 2) / 1.4f);
        if (Ball)
            Ball!.Rect.AnchoredPosition = At(time);
    }

    protected internal override void Fill(MeshBuilder mesh)
    {
        for (var i = 0; i < Steps; i++)
        {
            var (from, to) = (At(i / (float)Steps), At((i + 1) / (float)Steps));
            var side = Vector2.Normalize(new Vector2(from.Y - to.Y, to.X - from.X)) * 2.5f;
            var first = mesh.VertexCount;
            foreach (var corner in new[] { from + side, to + side, to - side, from - side })
                mesh.AddVertex(corner.X, corner.Y, 0.5f, 0.5f, (Color32)Color);
            mesh.AddQuadIndices(first);
        }
    }

    /// <summary>The place in the rectangle, with room for curves that go too far.</summary>
    private Vector2 At(float time)
    {
        var size = Rect.Size;
        return new Vector2((time - 0.5f) * size.X * 0.8f, (Curve.Evaluate(time) - 0.5f) * size.Y * 0.56f);
    }
}
