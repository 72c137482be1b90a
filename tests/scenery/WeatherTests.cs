/*
 * Checks rain, snow, lightning, flows and clouds through what they leave behind: global shader
 * values and keywords, sound loaders, fog and positions. The constructor provides the content and
 * sounds and a camera that carries both the light effect and the weather, then runs a frame, so a
 * test starts with both in place. Tests set intensities or call SetRainState, let time pass, and
 * read the outcome through Light, Global and Heard.
 */
using System.Numerics;
using BrixEngine;
using BrixEngine.Implement;
using BrixGame;
using Stage;
using Tests.Core;
using Tests.Entities;

namespace Tests.Scenery;

[Collection("stage")]
public sealed class WeatherTests : WorldFixture
{
    private readonly LightFaceEffect light;
    private readonly Weather weather;

    public WeatherTests()
    {
        File.Copy(Path.Combine(BuiltContent.Packaged, BuiltIn.FileName), Path.Combine(Folders.Packaged, BuiltIn.FileName), overwrite: true);
        Store.Add("TQ-rain.mp3", SoundClip.Decode(Tone(1), "TQ-rain.mp3"));
        Store.Add("thunder.mp3", SoundClip.Decode(Tone(2), "thunder.mp3"));
        var camera = new SceneObject("camera") { Tag = "MainCamera" }.Add<Camera>();
        (light, weather) = (camera.SceneObject.Add<LightFaceEffect>(), camera.SceneObject.Add<Weather>());
        Frame();
    }

    private static float Light => Global("_LightFaceScale");

    /// <summary>
    /// Intensity rises by 1 a second whatever the target, hence 0.4 after 0.4 s. Targets lie below
    /// 1, so 1.1 s reaches them exactly. Rain and snow together darken only once: a target of 0.75
    /// leaves a light of 0.25.
    /// </summary>
    [Fact]
    public void Rain_and_snow_settle_on_any_target_and_the_rain_ends_once()
    {
        var ends = 0;
        weather.RainEndCall = () => ends++;
        var dice = new Random(1);
        for (var round = 1; round <= 40; round++)
        {
            var target = 0.5f + dice.NextSingle() / 2;
            (weather.rainIntensity, weather.snowIntensity) = (target, target);
            Run(0.4f);
            Assert.Equal(0.4f, Global("_Lux_RainIntensity"), 0.04f);
            Run(0.7f);
            Assert.Equal((target, target, 1 - target), (Global("_Lux_RainIntensity"), Global("_Lux_SnowIntensity"), Light));
            Assert.True(GlobalKeywords.Has("RAIN_ON") && GlobalKeywords.Has("SNOW_ON") && !GlobalKeywords.Has("RAIN_OFF"));

            (weather.rainIntensity, weather.snowIntensity) = (0, 0);
            Run(1.2f);
            // The number of ends equals the round, so each rain has reported its end exactly once.
            Assert.Equal((0, 0, 1, round), (weather.curRainIntensity, weather.curSnowIntensity, Light, ends));
            Assert.True(GlobalKeywords.Has("RAIN_OFF") && GlobalKeywords.Has("SNOW_OFF") && !GlobalKeywords.Has("RAIN_ON"));
        }
    }

    [Fact]
    public void A_rain_that_begins_while_the_last_one_fades_is_heard()
    {
        weather.rainIntensity = 0.5f;
        Run(2);
        weather.rainIntensity = 0;
        Run(0.55f);
        weather.rainIntensity = 0.5f;
        Run(8);
        // None would mean that the new rain is silent, two that the old sound still exists beside
        // it.
        Assert.Equal(1, Heard("TQ-rain.mp3"));
    }

    [Fact]
    public void Lightning_comes_in_bursts_with_thunder_and_pauses()
    {
        weather.rainflashIntensity = 1;
        Run(3.45f, () => Assert.Equal(1, Light));
        for (var burst = 0; burst < 12; burst++)
        {
            var calmSince = Clock.Seconds;
            while (Light == 1)
                Frame();

            // The first burst follows within 0.2 s of the 3.45 calm ones; later ones come after a
            // calm of about 5 to 10 s.
            Assert.InRange(Clock.Seconds - calmSince, burst == 0 ? 0 : 4.9, burst == 0 ? 0.2 : 10.1);
            var flickers = new HashSet<float>();
            for (; Light > 1; Frame())
                flickers.Add(Light);

            // A set keeps equal values once, so this counts different brightnesses, not frames.
            Assert.InRange(flickers.Count, 10, 20);
            Assert.Equal(1, Heard("thunder.mp3"));
        }
    }

    [Fact]
    public void A_storm_that_ends_in_a_flash_leaves_no_glare()
    {
        Weather.SetRainState(enable: true, flash: true);
        var strength = weather.rainIntensity;
        Weather.SetRainState(enable: true, flash: false);
        Run(3.7f);
        // Rain alone would leave the light at 1 - strength, so anything above that is a flash
        // still glowing when the storm is ended.
        Assert.True(weather.rainIntensity == strength && Light > 1 - strength);
        Weather.SetRainState(enable: false, flash: false);
        Run(1.2f);
        Assert.Equal(1, Light);
    }

    /// <summary>
    /// The fog ends at 200 from either side. The flow still exists 0.2 s before the given time and
    /// has destroyed itself 0.2 s after it.
    /// </summary>
    [Theory]
    [InlineData(100, 52)]
    [InlineData(300, 51)]
    public void A_flow_drives_the_fog_to_its_end_and_goes(float fogEnd, float seconds)
    {
        light.fogEnd = fogEnd;
        var flow = new SceneObject("flow").Add<FlowControl>();
        Run(seconds - 0.2f);
        Assert.True(flow && GlobalKeywords.Has("FOLW_ON"));
        Run(0.4f);
        Assert.True(!flow && GlobalKeywords.Has("FOLW_OFF") && !GlobalKeywords.Has("FOLW_ON"));
        Assert.Equal(200, light.fogEnd);
    }

    /// <summary>
    /// The flow starts with no light there and must take up the one that comes later, keeping its
    /// fog end of 100 before driving it to 200.
    /// </summary>
    [Fact]
    public void A_flow_that_comes_before_the_light_drives_its_fog_all_the_same()
    {
        StageObject.Destroy(light.SceneObject);
        var flow = new SceneObject("flow").Add<FlowControl>();
        var next = new SceneObject("camera") { Tag = "MainCamera" }.Add<Camera>().SceneObject.Add<LightFaceEffect>();
        Run(1.1f);
        Assert.Equal((100, 200), (flow.mBackupFogEnd, next.fogEnd));
    }

    /// <summary>
    /// The cloud covers 10 units in five seconds. After 7 s it has gone 14: PingPong is on its way
    /// back at 6, Loop has begun again and is at 4. Half a second from either end it is half faded.
    /// </summary>
    [Theory]
    [InlineData(CloudsMove.MoveStyle.PingPong, 0.5f, 1, 0.5f)]
    [InlineData(CloudsMove.MoveStyle.PingPong, 4.5f, 9, 0.5f)]
    [InlineData(CloudsMove.MoveStyle.PingPong, 7, 6, 1)]
    [InlineData(CloudsMove.MoveStyle.Loop, 7, 4, 1)]
    public void A_cloud_drifts_and_fades(CloudsMove.MoveStyle style, float seconds, float x, float alpha)
    {
        var sprite = new SceneObject("cloud").Add<SpriteRenderer>();
        var cloud = sprite.SceneObject.Add<CloudsMove>();
        (cloud.MoveToPos, cloud.moveStyle) = (new Vector3(10, 0, 0), style);
        Run(seconds);
        Assert.Equal(x, cloud.Transform.Position.X, 0.1f);
        Assert.Equal(alpha, sprite.Color.A, 0.05f);
    }

    /// <summary>
    /// NaN equals no expected number, so a value that was not set fails a comparison instead of
    /// passing for 0.
    /// </summary>
    private static float Global(string name) => Shader.Globals.TryGet(ShaderProperty.Number(name), out Vector4 value) ? value.X : float.NaN;

    /// <summary>
    /// Counts the loaders that have an audio source, whatever its volume.
    /// </summary>
    private static int Heard(string name) => SceneObject.FindAll<AudioClipLoader>().Count(loader => loader.ResName == name && loader.AudioSource);
}
