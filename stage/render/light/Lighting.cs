using System.Numerics;

namespace Stage;

/// <summary>The sun, the soft light around, the sky and the fog: values for all shaders.</summary>
public static class Lighting
{
    /// <summary>The direction that the sun starts with, and that painted shadows fall in.</summary>
    public static Vector3 AfternoonSun => Vector3.Normalize(new Vector3(0.45f, -0.75f, 0.5f));

    public static Color AfternoonColor => new(0.66f, 0.6f, 0.5f);

    /// <summary>Where the sunlight goes: from the upper left, away from the camera.</summary>
    public static Vector3 Direction { get => Get("_LightDirection").AsVector3(); set => Set("_LightDirection", new Vector4(Vector3.Normalize(value), 0)); }

    public static Color SunColor { get => GetColor("_LightColor"); set => Set("_LightColor", value); }

    /// <summary>What reaches surfaces that look up.</summary>
    public static Color SkyLight { get => GetColor("_SkyLight"); set => Set("_SkyLight", value); }

    /// <summary>What reaches surfaces that look down.</summary>
    public static Color GroundLight { get => GetColor("_GroundLight"); set => Set("_GroundLight", value); }

    public static Color SkyTop { get => GetColor("_SkyTop"); set => Set("_SkyTop", value); }

    public static Color SkyHorizon { get => GetColor("_SkyHorizon"); set => Set("_SkyHorizon", value); }

    public static bool HasFog { get => GlobalKeywords.Has("FOG"); set => Shader.SetKeyword("FOG", value); }

    public static Color FogColor { get => GetColor("_FogColor"); set => Set("_FogColor", value); }

    /// <summary>The distances from the camera at which the fog begins and at which it hides everything.</summary>
    public static Vector2 FogRange { get => Get("_FogRange").AsVector2(); set => Set("_FogRange", new Vector4(value, 0, 0)); }

    /// <summary>A bright morning.</summary>
    public static void Reset()
    {
        Direction = AfternoonSun;
        SunColor = AfternoonColor;
        SkyLight = new Color(0.52f, 0.55f, 0.6f);
        // The meadow throws warm light back: faces under a hat stay friendly.
        GroundLight = new Color(0.56f, 0.5f, 0.46f);
        SkyTop = new Color(0.36f, 0.66f, 0.9f);
        SkyHorizon = new Color(0.86f, 0.94f, 0.96f);
        HasFog = false;
        FogColor = SkyHorizon;
        FogRange = new Vector2(20, 100);
    }

    private static Vector4 Get(string property) => Shader.Globals.TryGet(ShaderProperty.Number(property), out Vector4 value) ? value : default;

    private static Color GetColor(string property)
    {
        var value = Get(property);
        return new Color(value.X, value.Y, value.Z, value.W);
    }

    private static void Set(string property, Vector4 value) => Shader.Globals.Set(ShaderProperty.Number(property), value);
}
