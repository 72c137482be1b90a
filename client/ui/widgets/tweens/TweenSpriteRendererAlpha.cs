/*
 * Writes the eased number to the alpha of a SpriteRenderer found by GetInChildren and keeps its
 * other colour channels.
 */
using Stage;

namespace BrixGame;

/// <summary>Fades a sprite of the scene.</summary>
[ForScripts]
public class TweenSpriteRendererAlpha : FloatTween
{
    private SpriteRenderer? renderer;

    public TweenSpriteRendererAlpha() => from = to = 1;

    public override float value
    {
        get => Renderer?.Color.A ?? 0;
        set => Renderer?.Color = Renderer.Color with { A = value };
    }

    protected override bool IsClamped => true;

    /// <summary>
    /// The search runs again whenever the kept renderer tests false.
    /// </summary>
    private SpriteRenderer? Renderer => renderer ? renderer : renderer = GetInChildren<SpriteRenderer>(includeInactive: true);
}
