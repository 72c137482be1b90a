using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>Keeps its object as large as another one, up to limits.</summary>
public class UIWHAdaptive : Behaviour
{
    /// <summary>What is followed.</summary>
    public RectTransform? obj;

    /// <summary>0 for no limit.</summary>
    public float maxW, maxH;

    private RectTransform? myobject;

    protected override void OnStart() => myobject = SceneObject.Rect;

    protected override void OnLateUpdate()
    {
        if (obj && myobject)
            myobject!.SizeDelta = new Vector2(Limit(obj!.SizeDelta.X, maxW), Limit(obj.SizeDelta.Y, maxH));
    }

    private static float Limit(float size, float max) => max > 0 ? Math.Min(size, max) : size;
}
