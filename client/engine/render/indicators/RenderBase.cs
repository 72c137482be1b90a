using System.Numerics;
using Stage;

namespace BrixEngine;

/// <summary>A coloured line in the world that is there for a while.</summary>
public abstract class RenderBase
{
    private const float Width = 0.05f;

    private readonly SceneObject mIndicator = new("Indicator");
    private readonly float mDuration;
    private float mTimeCount;

    /// <param name="points">None when the data did not fit the shape.</param>
    protected RenderBase(IEnumerable<Vector3>? points, Color color, float duration)
    {
        mDuration = duration;
        var line = mIndicator.Add<LineRenderer>();
        (line.StartColor, line.EndColor, line.StartWidth, line.EndWidth, line.UsesWorldSpace) = (color, color, Width, Width, true);
        line.SharedMaterial = new Material(StandardMaterials.Unlit.Shader) { Color = color };
        if (points is null)
            Log.Error("data format error");
        else
            line.Points = [.. points];
    }

    public bool TimeOut => mTimeCount > mDuration;

    public void DoUpdate() => mTimeCount += Time.Delta;

    public void DoEnd() => StageObject.Destroy(mIndicator);
}
