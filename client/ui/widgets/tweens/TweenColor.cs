/*
 * Reads and writes one colour through up to three targets, which FindTargets looks up on first use
 * and keeps. Reading takes the first of graphic, light and material, while writing sets each one
 * that exists.
 */
using Stage;

namespace BrixGame;

/// <summary>Colours the graphic, the model and the light of its object.</summary>
[ForScripts]
public class TweenColor : ValueTween<Color>
{
    /// <summary>A light with no more red, green and blue than this together is switched off.</summary>
    private const float Dark = 0.01f;

    private Graphic? graphic;
    private Light? light;
    private Material? material;
    private bool mCached;

    public TweenColor() => from = to = Color.White;

    public override Color value
    {
        get
        {
            FindTargets();
            return graphic?.Color ?? light?.Color ?? material?.Color ?? Color.Black;
        }

        set
        {
            FindTargets();
            graphic?.Color = value;
            material?.Color = value;
            light?.Color = value;
            // At 0.003 in each channel the sum is 0.009, so the light goes off; a brighter colour
            // switches it on again.
            light?.Enabled = value.R + value.G + value.B > Dark;
        }
    }

    public static TweenColor Begin(SceneObject sceneObject, float duration, Color color) => BeginTo<TweenColor>(sceneObject, duration, color);

    protected override Color Mix(float factor) => Color.Lerp(from, to, Math.Clamp(factor, 0, 1));

    private void FindTargets()
    {
        if (mCached)
            return;
        mCached = true;
        graphic = Get<Graphic>();
        material = Get<Renderer>()?.Material;
        light = Get<Light>();
        // Children are searched only when the three lookups above find nothing, and a miss here is
        // kept as well.
        if (graphic is null && material is null && light is null)
            graphic = GetInChildren<Graphic>(includeInactive: true);
    }
}
