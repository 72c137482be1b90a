using System.Numerics;
using BrixEngine;
using Stage;

namespace BrixGame;

/// <summary>Beside the light face of a scene: rain, lightning, snow, day and night. The level's shaders read its keywords and values.</summary>
[ForScripts]
public sealed partial class Weather : Behaviour
{
    /// <summary>An intensity up to this is none.</summary>
    public const float DELTA = 0.01f;

    private static readonly int _SnowIntensityID = ShaderProperty.Number("_Lux_SnowIntensity");

    public Color nightColor = new(0.5f, 0.5f, 0.5f);

    /// <summary>How much snow there shall be, from 0 to 1.</summary>
    public float snowIntensity;

    public Color snowColor = new(0.9f, 0.95f, 1);
    public string snowAlbedoTexPath = "Weather/Snow/Textures/Snow [Albedo] [FlakesInAlpha]";
    public string snowNormalTexPath = "Weather/Snow/Textures/Snow [Normal]";

    /// <summary>Reserved for falling snow; nothing loads it.</summary>
    public string snowTemplatePath = "";

    public SceneObject? snowTemplate;

    private Texture? snowAlbedoTex, snowNormalTex;
    private LightFaceEffect? lfe;
    private Scene? level;

    public static Weather? WeatherInst
    {
        get;
        set
        {
            if (field && value is not null)
                Log.Error("static weather inst != null. please pay more attention.");

            field = value;
        }
    }

    /// <summary>The snow that lies.</summary>
    public float curSnowIntensity { get; private set; }

    /// <summary>Begins a rain of some strength, unless one falls, or ends rain and lightning. Without <paramref name="flash"/> the lightning stays as it is.</summary>
    public static void SetRainState(bool enable, bool flash)
    {
        if (WeatherInst is not { } weather)
            return;

        if (!enable)
            (weather.rainflashIntensity, weather.rainIntensity) = (0, 0);

        if (enable && weather.rainIntensity <= 0)
            weather.rainIntensity = Chance.Between(0.5f, 1);

        if (enable && flash)
            weather.rainflashIntensity = Chance.Between(0.5f, 1);
    }

    public static void SetDayOrNight(bool isDay) => WeatherInst?.lfe?.curLight = isDay ? 1 : 0;

    /// <summary>Switches on one of the keywords PREFIX_ON and PREFIX_OFF, and the other one off.</summary>
    public static void SwitchShaderMacro(bool enable, string prefix)
    {
        Shader.SetKeyword(prefix + (enable ? "_ON" : "_OFF"), true);
        Shader.SetKeyword(prefix + (enable ? "_OFF" : "_ON"), false);
    }

    public void GlobalInit()
    {
        lfe = Get<LightFaceEffect>();
        lfe?.nightColor = nightColor;
    }

    public void InitSnow()
    {
        snowAlbedoTex ??= LoadPattern(snowAlbedoTexPath, "_Lux_SnowAlbedo");
        snowNormalTex ??= LoadPattern(snowNormalTexPath, "_Lux_SnowNormal");
    }

    public void UpdateSnow()
    {
        if (MathF.Abs(snowIntensity - curSnowIntensity) < DELTA)
            return;

        InitSnow();
        curSnowIntensity = Ramp(curSnowIntensity, snowIntensity);
        Shader.Globals.Set(_SnowIntensityID, curSnowIntensity);
        SwitchShaderMacro(curSnowIntensity > DELTA, "SNOW");
        if (curSnowIntensity > DELTA)
            Shader.Globals.Set(ShaderProperty.Number("_SnowColor"), (Vector4)snowColor);
    }

    protected override void OnCreate()
    {
        // The camera of the level before outlives its scene until this one is entered.
        level = Scenes.Active;
        if (WeatherInst is { } former && former.level != level)
            (former.Enabled, WeatherInst) = (false, null);

        WeatherInst = this;
    }

    protected override void OnEnable()
    {
        GlobalInit();
        // A rain that has settled is not looked at again, and must come back with the component.
        SwitchShaderMacro(curRainIntensity > DELTA, "RAIN");
        SwitchShaderMacro(curSnowIntensity > DELTA, "SNOW");
    }

    protected override void OnUpdate()
    {
        UpdateRain();
        UpdateSnow();
        UpdateFlash();
    }

    protected override void OnDisable()
    {
        SwitchShaderMacro(false, "RAIN");
        SwitchShaderMacro(false, "SNOW");
        StopFlash();
    }

    protected override void OnDestroy()
    {
        if (WeatherInst == this)
            WeatherInst = null;

        Destroy(rainTemplate);
        Destroy(rainScreenDrop);
        Destroy(rainFlash);
        Destroy(rainCubemap);
        foreach (var pattern in (Texture?[])[rainRippleTex, rainWaterNormalTex, snowAlbedoTex, snowNormalTex])
            Destroy(pattern);
    }

    /// <summary>One frame's step, at one unit a second. The last one ends on the target exactly.</summary>
    private static float Ramp(float current, float target)
    {
        var rest = MathF.Abs(target - current) - Time.Delta;
        return rest <= DELTA ? target : current + MathF.CopySign(Time.Delta, target - current);
    }

    /// <summary>Gives all shaders a texture that repeats over the land.</summary>
    private static Texture? LoadPattern(string path, string property)
    {
        if (BuiltIn.Load<Texture>(path) is not { } pattern)
            return null;

        pattern.Repeats = true;
        Shader.Globals.Set(ShaderProperty.Number(property), pattern);
        return pattern;
    }
}
