/*
 * Draws a hexagon shader on a child image as large as its object and drives it until the wipe is
 * over. The starting component copies its fields into the static Change values; each running one
 * then copies them back every frame, so they share one look and one radius. The image's Enabled
 * flag tells whether a wipe is running: Advance clears it at the end, and OnDisable sets it again
 * for the next activation.
 */
using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>Covers its object with hexagons whenever it becomes active, which then vanish: from a corner on, or around a point.</summary>
/// <remarks>All wipes look like the one that started last.</remarks>
public class UIEffectHexagon : Behaviour
{
    /// <summary>
    /// At 4 units a second, Progress needs about half a second from 0 to -2, and Radius about 0.28
    /// seconds from -0.1 to 1.
    /// </summary>
    private const float Speed = 4, FirstRadius = -0.1f, LastProgress = -2, MaxTime = 100;
    private const int TextureSize = 256;

    public static float ChangeBorderSize = 1, ChangeSpotSize = 1, ChangeAlphaHexa = 1, ChangeValue, ChangeRadius;
    public static Color ChangeBorderColor, ChangeHexaColor;
    public static Vector2 Changecenter;

    public EffectType effectType;

    public float HexaSize = 2.5f, _AlphaHexa = 1, _BorderSize = 1, _SpotSize = 2.5f, _Progress;

    public Color _BorderColor = new(0.75f, 0.75f, 1), _HexaColor = new(0, 0.5f, 1);

    /// <summary>Where the hole begins, in shares of the screen.</summary>
    public Vector2 center = new(0.5f);

    public float Radius = FirstRadius;

    private Shader? SCShader;
    private Material? SCMaterial;
    private RenderTexture? renderTexture;
    private Image? image;
    /// <summary>
    /// Shader clock in seconds; it starts again at 0 instead of passing MaxTime.
    /// </summary>
    private float TimeX = 1;

    public enum EffectType
    {
        Progress,
        Radius,
    }

    /// <summary>
    /// Made on first use and needs SCShader, so OnStart must have found the shader before anything
    /// reads this.
    /// </summary>
    public Material scmaterial => SCMaterial ??= new Material(SCShader!);

    protected override void OnStart()
    {
        (Changecenter, ChangeRadius, ChangeValue, ChangeAlphaHexa) = (center, Radius, HexaSize, _AlphaHexa);
        (ChangeBorderSize, ChangeBorderColor, ChangeHexaColor, ChangeSpotSize) = (_BorderSize, _BorderColor, _HexaColor, _SpotSize);
        SCShader = Looks.FindShader("UI/Hexagons");
        if (SCShader is null)
        {
            Enabled = false;
            return;
        }

        renderTexture = new RenderTexture(TextureSize, TextureSize, depthBits: 1, "hexagons");
        scmaterial.MainTexture = renderTexture;
        image = new SceneObject("EffectImage", SceneObject, rect: true).Add<Image>();
        image.Material = scmaterial;
        image.Rect.SizeDelta = SceneObject.UseRect().Size;
    }

    protected override void OnUpdate()
    {
        // No image exists if the shader was not found, and a disabled one means that the wipe has
        // ended.
        if (image is not { Enabled: true })
            return;
        // Must come before the copy below, which hands the advanced ChangeRadius to Radius and so
        // to the material in the same frame.
        Advance();
        (center, Radius, HexaSize, _AlphaHexa) = (Changecenter, ChangeRadius, ChangeValue, ChangeAlphaHexa);
        (_BorderSize, _BorderColor, _HexaColor, _SpotSize) = (ChangeBorderSize, ChangeBorderColor, ChangeHexaColor, ChangeSpotSize);
        TimeX = TimeX + Time.Delta > MaxTime ? 0 : TimeX + Time.Delta;
        SetValues(scmaterial);
    }

    protected override void OnDisable()
    {
        // OnStart may have given up before making the image.
        if (image)
            image!.Enabled = true;
        _Progress = 0;
    }

    protected override void OnDestroy()
    {
        Destroy(image?.SceneObject);
        Destroy(renderTexture);
        // Reads the field, because the property would make a material just to destroy it.
        Destroy(SCMaterial);
    }

    private void Advance()
    {
        if (effectType == EffectType.Radius)
        {
            ChangeRadius += Time.Delta * Speed;
            // The radius goes back to its first value as the image goes out, ready for the next
            // activation.
            if (ChangeRadius > 1)
                (ChangeRadius, image!.Enabled) = (FirstRadius, false);
        }
        else
        {
            _Progress -= Time.Delta * Speed;
            if (_Progress < LastProgress)
                (_Progress, image!.Enabled) = (0, false);
        }
    }

    private void SetValues(Material material)
    {
        material.Set("_TimeX", TimeX);
        material.Set("_Value", HexaSize);
        material.Set("_PositionX", center.X);
        material.Set("_PositionY", center.Y);
        material.Set("_Radius", Radius);
        material.Set("_BorderSize", _BorderSize);
        material.Set("_BorderColor", _BorderColor);
        material.Set("_HexaColor", _HexaColor);
        material.Set("_AlphaHexa", _AlphaHexa);
        material.Set("_SpotSize", _SpotSize);
        material.Set("_Progress", _Progress);
        material.Set("_ScreenResolution", new Vector4(renderTexture!.Width, renderTexture.Height, 0, 0));
    }
}
