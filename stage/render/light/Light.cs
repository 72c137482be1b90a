namespace Stage;

/// <summary>A source of light. The stage knows one sun: the directional light that was switched on last shines along its object's z.</summary>
/// <remarks>The other kinds, the layers and the mode are kept for whoever lights things in a way of his own.</remarks>
public sealed class Light : Component
{
    private static readonly List<Light> active = [];
    private static Light? sun;

    public LightKind Kind { get; set; }

    public Color Color { get; set; } = Lighting.AfternoonColor;

    public float Intensity { get; set; } = 1;

    public int CullingMask { get; set; } = -1;

    public LightRenderMode RenderMode { get; set; }

    /// <summary>Passes the sun on to the shaders.</summary>
    internal static void Shine()
    {
        sun = active.FindLast(static light => light.Kind == LightKind.Directional);
        if (sun is null)
            return;
        Lighting.Direction = sun.Transform.Forward;
        Lighting.SunColor = sun.Color * new Color(sun.Intensity, sun.Intensity, sun.Intensity);
    }

    internal override void Activated() => active.Add(this);

    internal override void Deactivated()
    {
        active.Remove(this);
        if (sun == this)
            (sun, Lighting.Direction, Lighting.SunColor) = (null, Lighting.AfternoonSun, Lighting.AfternoonColor);
    }
}
