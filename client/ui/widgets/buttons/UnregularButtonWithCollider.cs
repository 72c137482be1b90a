using System.Numerics;
using Stage;
using Utils;

namespace BrixGame;

/// <summary>Lets a click count only inside the outline of its object's <see cref="PolygonCollider"/>.</summary>
public class UnregularButtonWithCollider : Behaviour, IClickHandler
{
    /// <summary>Says at which point of the outline's space a finger is.</summary>
    [NoTemplate] public SafeFunc<PointerEvent, Vector2> GetLocalPosition;

    private PolygonCollider? polygonCollider;
    private EventTriggerListener.VoidDelegate? clickAction;

    [NoTemplate]
    public object? Parameter { get; set; }

    public static bool ContainsPoint(Vector2[] points, Vector2 p) => PolygonCollider.Contains(points, p);

    public void AddClickCallBack(EventTriggerListener.VoidDelegate callback) => clickAction += callback;

    public void OnClick() => Chains.Call(clickAction, SceneObject);

    public void OnClick(PointerEvent e)
    {
        if (ContainsPoint(polygonCollider?.Points ?? [], GetLocalPosition.SafeInvoke(e)))
            OnClick();
        else
            Log.Info("不再多边形内~ -----------------------");
    }

    protected override void OnStart() => polygonCollider = Get<PolygonCollider>();
}
