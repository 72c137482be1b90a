/*
 * Moves a picture with the drag and eases it back to its first place whenever it is not held, also
 * after a drop on a basket.
 */
using System.Numerics;
using Stage;

namespace Tests.Gallery;

/// <summary>Follows the finger, and flies home when it is let go anywhere but over a basket.</summary>
internal sealed class Fruit : Behaviour, IDragBeginHandler, IDragHandler, IDragEndHandler
{
    private Vector2 home;
    private bool isHeld;

    private RectTransform Rect => SceneObject.Rect!;

    public void OnDragBegin(PointerEvent e)
    {
        isHeld = true;
        Transform.MoveLast();
        // While it is dragged, the picture must not catch touches itself, or the basket beneath
        // would not get the drop.
        Get<Image>()!.TakesTouches = false;
    }

    /// <summary>
    /// The delta is in screen pixels, so it is divided by the canvas's scale to keep the picture
    /// under the finger.
    /// </summary>
    public void OnDrag(PointerEvent e) => Rect.AnchoredPosition += e.Delta / GetInParents<Canvas>()!.ScaleFactor;

    public void OnDragEnd(PointerEvent e)
    {
        isHeld = false;
        Get<Image>()!.TakesTouches = true;
    }

    protected internal override void OnStart() => home = Rect.AnchoredPosition;

    protected internal override void OnUpdate()
    {
        // The exponent makes the pace independent of the frame rate: at 60 frames a second, about
        // 18 percent of the way is covered per frame. Within half a unit it stops.
        if (!isHeld && Vector2.Distance(Rect.AnchoredPosition, home) > 0.5f)
            Rect.AnchoredPosition = Vector2.Lerp(Rect.AnchoredPosition, home, 1 - MathF.Exp(-12 * Time.Delta));
    }
}
