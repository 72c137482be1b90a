/*
 * Compares rendered pictures to check the camera effects, both those run by EffectCameraMod and
 * those added straight to a camera. The constructor sets up a coloured square seen by the eye
 * camera, and a second camera, drawn later, that carries the module's filters. Tests open an
 * effect, move time on with Run, which updates the module and then draws, and look at the picture
 * or at the filter's values. Folders and graphics facts are global settings, so Dispose puts back
 * what the field initializers saved.
 */
using System.Numerics;
using BrixEngine;
using BrixGame;
using Stage;
using Tests.Core;
using Tests.Stage;
using static BrixGame.EffectCameraMod;
using static BrixGame.EffectCameraMod.EffectType;

namespace Tests.Developer;

[Collection("stage")]
public sealed class CameraEffectTests : PictureFixture
{
    /// <summary>
    /// Field initializers run before any constructor body, so this and the next field hold the
    /// settings as they were before the test changed them.
    /// </summary>
    private readonly string usual = Folders.Packaged;
    private readonly GraphicsFacts card = Device.Graphics;
    private readonly EffectCameraMod module = new();
    private readonly Camera eye, effectCamera;

    public CameraEffectTests()
    {
        Folders.Packaged = BuiltContent.Packaged;
        BuiltContent.LoadShaders();
        eye = MakeCamera();
        eye.Background = new Color(0.4f, 0.7f, 0.3f);
        MakeSquare(new Color(0.9f, 0.5f, 0.2f), new Vector3(-0.5f, 0.4f, 0));
        // Clears nothing and, with a culling mask of 0, draws no object itself, so it changes the
        // picture only through its filters.
        effectCamera = MakeCamera(order: 40, CameraClear.Nothing);
        (effectCamera.SceneObject.Name, effectCamera.CullingMask) = (EffectCameraName, 0);
        // Start looks for the effect camera by its name, so the camera must exist and be named by
        // now.
        module.Start();
        Frames();
    }

    /// <summary>
    /// A hash of all pixels: two pictures are equal only if they agree exactly, and a failure
    /// prints a short text.
    /// </summary>
    private static string Picture => Convert.ToHexString(System.Security.Cryptography.SHA256.HashData(Rendering.Read(Rendering.Screen!)));

    public override void Dispose()
    {
        (Folders.Packaged, Device.Graphics) = (usual, card);
        base.Dispose();
    }

    [Fact]
    public void Every_effect_has_a_look_of_its_own_and_leaves_no_trace()
    {
        var plain = Picture;
        // The plain picture is in the set from the start, so an effect that changes nothing fails
        // as surely as one that looks like another.
        HashSet<string> looks = [plain];
        // Walks the enum by value, so only types between these two ends are covered.
        for (var type = EffectType_Blur_Radial_Fast; type <= EffectType_EyeVision; type++)
        {
            if (type is EffectType_Blood or EffectType_MirrirChange)
                module.AddEffect(type, 0.6f, 0.9f, 0, 0.1f);
            else
                module.SetEffectParameter(type, 0.1f, 0, 0.6f, endCloseEffect: false);
            // A second has 30 frames here, so eight frames take about 0.27 s and the movement of
            // 0.1 s is over; the effect stays because it was told not to close.
            Run(8);
            Assert.True(looks.Add(Picture), $"{type}");
            module.CloseEffect(type);
            Run(1);
            // The type stands on both sides only to be named when the comparison fails.
            Assert.Equal((type, plain, false), (type, Picture, effectCamera.Enabled));
        }

        // The light face changes the picture of the eye camera, so the following effects need a
        // new plain picture to compare with.
        plain = LightUp();
        looks.Add(plain);
        // The array holds methods and not components: each effect is added only when its turn
        // comes, after the one before was disabled.
        foreach (var effect in (Func<Behaviour>[])[eye.SceneObject.Add<Telescope>, eye.SceneObject.Add<DownsampleBlurFilter>, eye.SceneObject.Add<WaterTransitionEffect>])
        {
            var added = effect();
            Run(8);
            Assert.True(looks.Add(Picture), $"{added}");
            added.Enabled = false;
            Run(1);
            Assert.Equal(plain, Picture);
        }

        Assert.Empty(Problems);
    }

    [Fact]
    public void Calls_are_counted_and_not_effects()
    {
        // Closing an effect that was never opened must not disturb the count that follows.
        module.CloseEffect(EffectType_Blood);
        module.AddEffect(EffectType_Blur_Radial_Fast, 0.5f);
        var blur = effectCamera.Get<RadialBlurFilter>()!;
        // The first call creates the filter and leaves its intensity alone; only a call that finds
        // the filter takes over the value, as the second one shows.
        Assert.NotEqual(0.5f, blur.Intensity);
        module.AddEffect(EffectType_Blur_Radial_Fast, 0.5f);
        module.AddEffect(EffectType_FishEye);
        module.AddEffect(EffectType_GrayScale);
        Assert.Equal((0.5f, 1), (blur.Intensity, effectCamera.SceneObject.GetAll<RadialBlurFilter>().Count));

        module.CloseEffect(EffectType_GrayScale);
        Assert.Equal((true, false), (blur.Enabled, effectCamera.Get<GrayScaleFilter>()!.Enabled));
        module.CloseEffect(EffectType_Blur_Radial_Fast);
        // Four calls opened effects, and this is the third close, so one is left and the camera
        // stays on. Counting effects instead, of which there were three, would already have
        // reached zero.
        module.CloseEffect(EffectType_Blur_Radial_Fast);
        Assert.Equal((false, true, true), (blur.Enabled, effectCamera.Enabled, module.Enable));
        module.CloseEffect(EffectType_FishEye);
        module.OnStateChange();
        Assert.Equal((false, false), (effectCamera.Enabled, module.Enable));
    }

    [Fact]
    public void A_movement_closes_its_effect_at_its_end_or_when_the_next_one_begins()
    {
        module.SetEffectParameter(EffectType_GrayScale, 2, 0.5f, 1, endCloseEffect: true);
        var grey = effectCamera.Get<GrayScaleFilter>()!;
        // The start value is not written by the call itself; it takes effect with the module's
        // next update.
        Assert.Equal(0, grey.Fade);
        Run(30);
        // Thirty frames are one of the two seconds, halfway from 0.5 to 1.
        Assert.Equal(0.75f, grey.Fade, 0.01f);

        // A new movement ends the one still running and closes its effect. With a duration of 0 it
        // reaches its end value at the first update and closes right away.
        module.SetEffectParameter(EffectType_HardLight, 0, 0, 0.8f, endCloseEffect: true);
        var light = effectCamera.Get<HardLightFilter>()!;
        Assert.Equal((false, true, true), (grey.Enabled, light.Enabled, effectCamera.Enabled));
        Run(1);
        Assert.Equal((0.8f, false, false), (light.BlendFX, light.Enabled, effectCamera.Enabled));
    }

    [Fact]
    public void A_camera_that_comes_after_the_start_is_not_used()
    {
        // Hides the camera from Start under another name. Once the name is back, the module must
        // still not look again, so no filter is added.
        effectCamera.SceneObject.Name = "not yet";
        var early = new EffectCameraMod();
        early.Start();
        effectCamera.SceneObject.Name = EffectCameraName;
        early.AddEffect(EffectType_GrayScale);
        early.SetEffectParameter(EffectType_HardLight, 1, 0, 1, endCloseEffect: false);
        Assert.Equal((false, null), (early.Enable, effectCamera.Get<CameraFilter>()));
    }

    [Fact]
    public void The_stage_change_takes_half_a_second_to_black_and_three_times_that_back()
    {
        var plain = Picture;
        module.AddEffect(EffectType_MirrirChange);
        var change = effectCamera.Get<MirrorStageChange>()!;
        // 14 frames are 0.467 s of the half second to black, about 93 percent.
        Run(14);
        Assert.InRange(change.factor, 90, 99);
        Run(2);
        Assert.Equal("000000", ColorAt(0, 0));
        Run(43);
        // 59 frames in, just short of the full two seconds, the change reports its end while the
        // filter is still enabled; a few frames later it is off and the plain picture is back.
        Assert.Equal((true, true), (change.isEnd(), change.Enabled));
        Run(4);
        Assert.Equal((false, plain), (change.Enabled, Picture));
    }

    /// <summary>Each row says how much of the second colour the upper left, upper right, lower left and lower right corner and the centre have.</summary>
    [Theory]
    [InlineData(MirrorStageChange.Type.CircleCB, new[] { 0.757f, 0.757f, 0.757f, 0.757f, 0 })]
    [InlineData(MirrorStageChange.Type.RectLR, new[] { 0, 1, 0, 1, 0.5f })]
    [InlineData(MirrorStageChange.Type.RectUB, new[] { 0, 0, 1, 1, 0.5f })]
    [InlineData(MirrorStageChange.Type.RectLRC, new[] { 0, 0, 0, 0, 1f })]
    [InlineData(MirrorStageChange.Type.RectUBC, new[] { 0, 0, 0, 0, 1f })]
    public void A_pattern_and_its_reverse_darken_corners_and_centre_in_their_order(MirrorStageChange.Type pattern, float[] shares)
    {
        (eye.Background, eye.CullingMask) = (Color.White, 0);
        // With a white background and no objects drawn, the darkness of a pixel comes from the
        // pattern alone.
        var change = eye.SceneObject.Add<MirrorStageChange>();
        change.open(1000, 0, 1, 0);
        Frames(2);
        (int X, int Y)[] places = [(0, 767), (431, 767), (0, 0), (431, 0), (216, 384)];
        // Each row gives the factor and the darkness of the first and second colour there. Up to
        // 50 only the second darkens, from then on the first follows, and at 100 both are black.
        foreach (var (factor, first, second) in (ValueTuple<float, float, float>[])[(25, 0, 0.5f), (50, 0, 1), (75, 0.5f, 1), (100, 1, 1)])
        {
            foreach (var isReverse in (bool[])[false, true])
            {
                (change.type, change.factor) = (isReverse ? pattern + 1 : pattern, factor);
                Frames();
                foreach (var (place, share) in places.Zip(shares))
                {
                    // The picture is grey, so the first colour byte is enough.
                    var darkness = 1 - Convert.FromHexString(ColorAt(Rendering.Screen!, place.X, place.Y))[0] / 255f;
                    // For a share of 0.757 at factor 25 the darkness is 0.757 * 0.5 = 0.38, and in
                    // the reverse pattern 0.243 * 0.5 = 0.12.
                    Assert.Equal(float.Lerp(first, second, isReverse ? 1 - share : share), darkness, 0.012f);
                }
            }
        }
    }

    [Fact]
    public void Water_swells_for_a_third_of_its_time_and_leaves_the_light_as_it_was()
    {
        var face = eye.SceneObject.Add<LightFaceEffect>();
        face.lightFaceScale = 1.5f;
        var water = eye.SceneObject.Add<WaterTransitionEffect>();
        // The second round, started by FadeNow, shows that the scale goes back to 1.5 each time
        // and does not build up.
        for (var round = 0; round < 2; round++)
        {
            // Ten frames are a third of a second, the peak: the noise is at 0.3 and the light has
            // grown from 1.5 to 3.5.
            Frames(10);
            Assert.Equal(0.3f, water.NoiseFactor, 0.01f);
            Assert.Equal(3.5f, face.lightFaceScale, 0.05f);
            Frames(21);
            Assert.Equal((0, 1.5f), (water.NoiseFactor, face.lightFaceScale));
            water.FadeNow = true;
        }

        // Switching off in the middle of the swelling must restore the light as well.
        Frames(5);
        water.Enabled = false;
        Assert.Equal(1.5f, face.lightFaceScale);
    }

    [Fact]
    public void Without_its_shader_an_effect_passes_the_picture_through()
    {
        var plain = LightUp();
        var light = eye.SceneObject.Add<HardLightFilter>();
        (light.ShaderName, light.BlendFX) = ("Filters/Missing", 1);
        // The effects sit on one camera, so each has to hand on the picture it was given; one that
        // drew nothing would spoil the result for all.
        eye.SceneObject.Add<Telescope>().ShaderName = "Brix/Missing";
        eye.SceneObject.Add<WaterTransitionEffect>().name1 = "Brix/Missing";
        Frames(5);
        Assert.Equal(plain, Picture);
    }

    [Fact]
    public void A_device_without_image_effects_shows_the_plain_picture_and_counts_nothing()
    {
        // Changed before the new module starts. The module from the constructor started while the
        // card's real facts were in place, so it cannot serve here.
        Device.Graphics = card with { HasImageEffects = false };
        var face = eye.SceneObject.Add<LightFaceEffect>();
        face.glow = false;
        Frames(3);
        var plain = Picture;

        var simple = new EffectCameraMod();
        simple.Start();
        simple.AddEffect(EffectType_GrayScale);
        simple.SetEffectParameter(EffectType_HardLight, 1, 0, 1, endCloseEffect: false);
        var filter = eye.SceneObject.Add<DownsampleBlurFilter>();
        eye.SceneObject.Add<WaterTransitionEffect>().MaxAddScale = 0;
        // Even the glow of the light face must make no difference, since the plain picture was
        // taken without it.
        face.glow = true;
        Frames(8);
        Assert.Equal((plain, false, false, false), (Picture, simple.Enable, effectCamera.Enabled, filter.Enabled));
    }

    /// <summary>Gives the camera a light face, and answers the picture with its glow.</summary>
    private string LightUp()
    {
        eye.SceneObject.Add<LightFaceEffect>();
        Frames(3);
        return Picture;
    }

    private void Run(int frames)
    {
        for (var i = 0; i < frames; i++)
        {
            // The update comes before the drawing, so each frame already shows the values of its
            // own step.
            if (module.Enable)
                module.Update();
            Frames();
        }
    }
}
