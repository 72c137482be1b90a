using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>A straight line from a point of the widget to where the UI's camera sees an object.</summary>
[ForScripts]
public class GameDrawLine : GameUIComponent
{
    private Image? img;
    private RectTransform? rectw;

    /// <summary>Places the line; its thickness and its end are in the widget's own units, from its middle.</summary>
    public void SetDrawLine(float wight, SceneObject start, float endX, float endY)
    {
        rectw ??= MakeLine();
        rectw.AnchoredPosition = new Vector2(endX, endY);
        var way = ToLocal(Widget!, start.Transform.Position) - rectw.LocalPosition.AsVector2();
        rectw.LocalEuler = new Vector3(0, 0, float.RadiansToDegrees(MathF.Atan2(way.Y, way.X)));
        rectw.SizeDelta = new Vector2(way.Length(), wight);
    }

    /// <summary>Puts a rectangle on its anchor, and answers at which of its points a place of the world is seen.</summary>
    public Vector2 getScreenPosition(RectTransform rect, Vector3 worldPosition)
    {
        rect.AnchoredPosition = Vector2.Zero;
        return ToLocal(rect, worldPosition);
    }

    private static Vector2 ToLocal(RectTransform rect, Vector3 world)
    {
        var camera = FrameMgr.Instance.UICamera!;
        var screen = camera.WorldToScreen(world);
        return rect.TryScreenToLocal(new Vector2(screen.X, screen.Y), camera, out var local) ? local : default;
    }

    private RectTransform MakeLine()
    {
        // An entry that is used again has it from its last time.
        img = (sceneObject!.Child("img") ?? new SceneObject("img", sceneObject, rect: true)).GetOrAdd<Image>();
        img.Rect.Pivot = new Vector2(0, 0.5f);
        return img.Rect;
    }
}
