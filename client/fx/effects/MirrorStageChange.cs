using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>The picture goes to black, stays so and comes back. One part of it is ahead of the other, as the pattern says.</summary>
public sealed class MirrorStageChange : Behaviour, IImageEffect
{
    private const float Black = 100, Half = 50;

    /// <summary>The circle is that much larger than the picture's half diagonal, so that four corners cover it.</summary>
    private const float Overreach = 1.8f;

    private static Material? material;

    public Type type;
    public float TotalLimit = 100;
    public int circlePointCount = 4;

    private readonly Mesh mesh = new("stage change") { IsDynamic = true };

    /// <summary>The three phases, as shares of the total time.</summary>
    private float toBlackTime = 0.25f, blackTime = 0.5f, BlacktoTime = 0.25f;

    private Phase openState;
    private float runTime, totalTime;
    private int curCount, w, h, halfW, halfH, corners;
    private float r;
    private Color color1 = new(0, 0, 0, 0), color2 = new(0, 0, 0, 1);
    private Vector3[] allPoints = [];
    private Vector3 centerPoint;
    private RenderTexture? picture;

    /// <summary>The patterns. Each odd one is the one before it the other way round.</summary>
    public enum Type
    {
        /// <summary>The rim darkens before the centre.</summary>
        CircleCB,
        CircleBC,

        /// <summary>The right edge before the left.</summary>
        RectLR,
        RectRL,

        /// <summary>The lower edge before the upper.</summary>
        RectUB,
        RectBU,

        /// <summary>The upright middle line before the sides.</summary>
        RectLRC,
        RectCLR,

        /// <summary>The level middle line before top and bottom.</summary>
        RectUBC,
        RectCUB,
    }

    private enum Phase
    {
        ToBlack,
        Black,
        Back,
    }

    /// <summary>How far the picture has gone to black, from 0 to 100.</summary>
    [NoTemplate]
    public float factor { get; set; }

    /// <summary>Begins. The three phases are shares of the total time, which is in seconds.</summary>
    public void open(float totalTime, float toBlackTime, float BackTime, float BlacktoTime)
    {
        if (material is not { Shader.IsDestroyed: false })
            material = Shader.Find("Brix/MirrorChange") is { } shader ? new Material(shader) : null;

        (this.totalTime, this.toBlackTime, blackTime, this.BlacktoTime) = (totalTime, toBlackTime, BackTime, BlacktoTime);
        (runTime, openState, curCount) = (0, Phase.ToBlack, 0);
        Enabled = true;
    }

    /// <summary>Whether the picture is on its way back, or is back.</summary>
    public bool isEnd() => openState == Phase.Back;

    public void Apply(RenderTexture source, RenderTexture target)
    {
        Rendering.Copy(source, target);
        // The window may have been given another size.
        if (target.Width != w || target.Height != h)
            Measure(target.Width, target.Height);
        picture = target;
        draw();
    }

    /// <summary>Draws the pattern over the camera's picture.</summary>
    public void draw()
    {
        if (material is null || picture is null)
            return;

        var (late, early) = factor <= Half ? (0, factor / Half) : ((factor - Half) / Half, 1f);
        if ((int)type % 2 == 1)
            (late, early) = (early, late);
        (color1, color2) = (color1 with { A = late }, color2 with { A = early });

        corners = 0;
        AddPattern();
        if (corners == 0)
            return;

        mesh.MarkChanged();
        Rendering.DrawOver(picture, mesh, material);
    }

    protected override void OnCreate() => Measure((int)Screen.Size.X, (int)Screen.Size.Y);

    protected override void OnDestroy() => Destroy(mesh);

    protected override void OnUpdate()
    {
        runTime += Time.Delta;
        switch (openState)
        {
            case Phase.ToBlack:
                factor = Passed(toBlackTime) * TotalLimit;
                if (factor >= Black)
                    (runTime, openState) = (0, Phase.Black);
                break;
            case Phase.Black when Passed(blackTime) * TotalLimit >= Black:
                (runTime, openState) = (0, Phase.Back);
                break;
            case Phase.Back:
                factor = (1 - Passed(BlacktoTime)) * TotalLimit;
                Enabled = Passed(BlacktoTime) < 1;
                break;
        }
    }

    /// <summary>How much of a phase is over; one without length is over at once.</summary>
    private float Passed(float share) => totalTime * share > 0 ? Math.Min(runTime / (totalTime * share), 1) : 1;

    private void Measure(int width, int height)
    {
        (w, h, halfW, halfH, curCount) = (width, height, width / 2, height / 2, 0);
        r = MathF.Sqrt(halfW * halfW + halfH * halfH) * Overreach;
        centerPoint = new Vector3(halfW, halfH, 0);
    }

    private void AddPattern()
    {
        switch (type)
        {
            case Type.CircleCB or Type.CircleBC:
                AddFan();
                break;
            case Type.RectLR or Type.RectRL:
                Reserve(triangles: 2);
                AddBand(new(0, 0), new(0, h), new(w, 0));
                break;
            case Type.RectUB or Type.RectBU:
                Reserve(triangles: 2);
                AddBand(new(0, 0), new(w, 0), new(0, h));
                break;
            case Type.RectLRC or Type.RectCLR:
                Reserve(triangles: 4);
                AddBand(new(0, 0), new(0, h), new(halfW, 0));
                AddBand(new(w, 0), new(w, h), new(halfW - w, 0));
                break;
            case Type.RectUBC or Type.RectCUB:
                Reserve(triangles: 4);
                AddBand(new(0, 0), new(w, 0), new(0, halfH));
                AddBand(new(0, h), new(w, h), new(0, halfH - h));
                break;
        }
    }

    private void AddFan()
    {
        if (circlePointCount != curCount && circlePointCount >= 3)
        {
            curCount = circlePointCount;
            allPoints = new Vector3[curCount];
            for (var i = 0; i < curCount; i++)
                allPoints[i] = centerPoint + new Vector3(MathF.Cos(MathF.Tau * i / curCount), MathF.Sin(MathF.Tau * i / curCount), 0) * r;
        }

        Reserve(triangles: curCount);
        for (var i = 0; i < curCount; i++)
        {
            AddCorner(centerPoint.AsVector2(), color1);
            AddCorner(allPoints[(i + curCount - 1) % curCount].AsVector2(), color2);
            AddCorner(allPoints[i].AsVector2(), color2);
        }
    }

    /// <summary>A rectangle that has the first colour along the edge between two points, and the second one across from it.</summary>
    private void AddBand(Vector2 from, Vector2 to, Vector2 across)
    {
        AddCorner(from, color1);
        AddCorner(from + across, color2);
        AddCorner(to, color1);
        AddCorner(to, color1);
        AddCorner(from + across, color2);
        AddCorner(to + across, color2);
    }

    /// <param name="point">Pixels from the upper left.</param>
    private void AddCorner(Vector2 point, Color color)
    {
        mesh.Vertices[corners] = new Vector3(point.X, h - point.Y, 0);
        mesh.Colors[corners++] = (Color32)color;
    }

    private void Reserve(int triangles)
    {
        var count = triangles * 3;
        if (mesh.Vertices.Length != count)
            (mesh.Vertices, mesh.Colors, mesh.Indices) = (new Vector3[count], new Color32[count], [.. Enumerable.Range(0, count)]);
    }
}
