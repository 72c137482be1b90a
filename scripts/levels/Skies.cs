using BrixEngine;
using Stage;

namespace BrixGame;

/// <summary>The kinds of weather that a developer can ask of a level. They add up, until he asks for "clear".</summary>
internal sealed class Skies
{
    /// <summary>The mist that a flow drives away: how high it stands, where it ends at first, and how fast it recedes.</summary>
    private const float MistHeight = 30, MistEnd = 16, MistSpeed = 14;

    private readonly Dictionary<string, Action<Weather, LightFaceEffect>> kinds;

    /// <summary>The level's own fog, while a flow has changed it.</summary>
    /// <remarks>The light is known by its id: held itself, it would keep its level in memory.</remarks>
    private (int Light, float End, float Height)? ownFog;

    public Skies() => kinds = new()
    {
        ["rain"] = static (_, _) => Weather.SetRainState(enable: true, flash: false),
        ["storm"] = static (_, _) => Weather.SetRainState(enable: true, flash: true),
        ["snow"] = static (weather, _) => weather.snowIntensity = 1,
        ["fog"] = static (_, light) => Fog(light),
        ["flow"] = (_, light) => Flow(light),
        ["night"] = static (_, _) => Weather.SetDayOrNight(isDay: false),
        ["day"] = static (_, _) => Weather.SetDayOrNight(isDay: true),
        ["clear"] = Clear,
    };

    public string Kinds => string.Join(", ", kinds.Keys);

    public void Obey(string kind)
    {
        if (!kinds.TryGetValue(kind, out var change))
            Remarks.Say($"The weather knows {Kinds}.");
        else if (Weather.WeatherInst is { } weather && LightFaceEffect.SingletonInst is { } light)
            change(weather, light);
    }

    private static void Fog(LightFaceEffect light)
    {
        // While it holds a scenario's fog, the light face leaves the shaders' values alone.
        light.SetCurFog(light.fogColor, light.fogIntensity, light.fogStart, light.fogEnd, light.fogHeight);
        light.Get<FogSetting>()?.ExecuteInfo();
    }

    private void Flow(LightFaceEffect light)
    {
        LiftFog(light);
        ownFog = (light.Id, light.fogEnd, light.fogHeight);
        (light.fogEnd, light.fogHeight) = (MistEnd, MistHeight);
        light.SceneObject.Add<FlowControl>().mFogSpeed = MistSpeed;
    }

    private void Clear(Weather weather, LightFaceEffect light)
    {
        Weather.SetRainState(enable: false, flash: false);
        weather.snowIntensity = 0;
        LiftFog(light);
    }

    private void LiftFog(LightFaceEffect light)
    {
        StageObject.Destroy(light.Get<FlowControl>());
        light.RevertFogSettingAfterScenario();
        if (ownFog is { } own && own.Light == light.Id)
            (light.fogEnd, light.fogHeight) = (own.End, own.Height);

        ownFog = null;
    }
}
