using Stage;

namespace BrixGame;

/// <summary>Colours the graphic and the model of its object.</summary>
[ForScripts]
public class TweenColor : ValueTween<Color>
{
    private Graphic? graphic;
    private Material? material;
    private bool mCached;

    public TweenColor() => from = to = Color.White;

    public override Color value
    {
        get
        {
            FindTargets();
            return graphic?.Color ?? material?.Color ?? Color.Black;
        }

        set
        {
            FindTargets();
            graphic?.Color = value;
            material?.Color = value;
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
        if (graphic is null && material is null)
            graphic = GetInChildren<Graphic>(includeInactive: true);
    }
}
