/*
 * Puts a short-lived picture on a control. Show builds it from the shared Tick sprite, which has
 * to be set beforehand, and the component then scales itself along a curve and destroys its object
 * after one second.
 */
using System.Numerics;
using Stage;

namespace Tests.Gallery;

/// <summary>A tick that pops up at the corner of a control to say that it has understood, and goes after a moment.</summary>
internal sealed class Answer : Behaviour
{
    /// <summary>
    /// Scale by seconds: it shoots up to 1.25 at 0.15, rests at 1 from 0.3 to 0.9 and is back at 0
    /// at 1.
    /// </summary>
    private static readonly Curve pop = new(
        new Keyframe(0, 0, 0, 12),
        new Keyframe(0.15f, 1.25f, 0, 0),
        new Keyframe(0.3f, 1, 0, 0),
        new Keyframe(0.9f, 1, 0, 0),
        new Keyframe(1, 0, -12, 0));

    private double start;

    public static Sprite? Tick { get; set; }

    public static void Show(Component control)
    {
        // A second tap replaces the tick that is still there, so ticks do not pile up.
        if (control.SceneObject.Child("Answer") is { } old)
            Destroy(old);
        var thing = new SceneObject("Answer", control.SceneObject, rect: true);
        var image = thing.Add<Image>();
        (image.Sprite, image.TakesTouches) = (Tick, false);
        // Otherwise a layout on the control would make room for the tick and shift its other
        // children.
        thing.Add<LayoutElement>().IgnoresLayout = true;
        (thing.Rect!.AnchorMin, thing.Rect.AnchorMax, thing.Rect.SizeDelta) = (Vector2.One, Vector2.One, new Vector2(36));
        thing.Rect.AnchoredPosition = new Vector2(-8, -6);
        thing.Add<Answer>();
    }

    protected internal override void OnEnable()
    {
        start = Time.Now;
        Transform.LocalScale = Vector3.Zero;
    }

    protected internal override void OnUpdate()
    {
        var time = (float)(Time.Now - start);
        Transform.LocalScale = new Vector3(pop.Evaluate(time));
        if (time > 1)
            Destroy(SceneObject);
    }
}
