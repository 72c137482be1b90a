using System.Numerics;
using BrixGame;
using Stage;

namespace BrixEngine;

/// <summary>Draws boxes, circles and lines into the world, and takes them away when their seconds are over.</summary>
[ForScripts]
public sealed class IndicatorRender : Behaviour
{
    private readonly List<RenderBase> mRenders = [];

    public static IndicatorRender? Insctance { get; private set; }

    public void DrawIndicator(ERenderType kind, object? data, Color color, float duration)
    {
        if (IndicatorFactory.CreateIndicator(kind, data, color, duration) is { } indicator)
            mRenders.Add(indicator);
    }

    /// <param name="corners">Four around one face, then those opposite them.</param>
    public void DrawBound(Vector3[] corners, Color color, float duration) => DrawIndicator(ERenderType.EBound, corners, color, duration);

    public void DrawCircle(Vector3 centre, float radius, Color color, float duration) => DrawIndicator(ERenderType.ECircle, new object[] { centre, radius }, color, duration);

    public void DrawLine(Vector3 start, Vector3 end, Color color, float duration) => DrawIndicator(ERenderType.ELine, new[] { start, end }, color, duration);

    protected override void OnCreate()
    {
        // It outlives its scene, which brings a new one whenever it is loaded again.
        if (Insctance)
            Destroy(Insctance!.SceneObject);
        Insctance = this;
        SceneObject.KeepAcrossScenes();
    }

    protected override void OnUpdate()
    {
        for (var i = mRenders.Count - 1; i >= 0; i--)
        {
            if (!mRenders[i].TimeOut)
            {
                mRenders[i].DoUpdate();
                continue;
            }

            mRenders[i].DoEnd();
            mRenders.RemoveAt(i);
        }
    }

    // Nobody would take away those whose time is not over yet.
    protected override void OnDestroy()
    {
        mRenders.ForEach(static indicator => indicator.DoEnd());
        mRenders.Clear();
    }
}
