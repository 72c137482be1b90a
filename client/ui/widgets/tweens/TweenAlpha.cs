/*
 * Writes the eased number to the alpha of a CanvasGroup found by GetInChildren, or else to that of
 * a Graphic. Both are looked up on first use and then kept.
 */
using Stage;

namespace BrixGame;

/// <summary>Fades a group of UI objects, or a single one where there is no group.</summary>
[ForScripts]
public class TweenAlpha : FloatTween
{
    private CanvasGroup? group;
    private Graphic? graphic;
    private bool triedCanvas;

    public TweenAlpha() => from = to = 1;

    public override float value
    {
        get => Group?.Alpha ?? Graphic?.Color.A ?? 0;
        set
        {
            if (Group is { } group)
                group.Alpha = value;
            else if (Graphic is { } graphic)
                graphic.Color = graphic.Color with { A = value };
        }
    }

    /// <summary>
    /// An easing that swings to 1.2 is cut to 1, so the alpha stays between from and to.
    /// </summary>
    protected override bool IsClamped => true;

    private CanvasGroup? Group
    {
        get
        {
            // Searched once, even if nothing is found: a CanvasGroup added later is not noticed.
            if (!triedCanvas)
                group = GetInChildren<CanvasGroup>(includeInactive: true);
            triedCanvas = true;
            return group;
        }
    }

    private Graphic? Graphic => graphic ? graphic : graphic = GetInChildren<Graphic>(includeInactive: true);

    public static TweenAlpha Begin(SceneObject sceneObject, float duration, float alpha) => BeginTo<TweenAlpha>(sceneObject, duration, alpha);
}
