/*
 * Draws a small scene of one coloured square on a plain background, switches effects of ShaderMod
 * and DissolveMod on and off, and compares the colours found at a few fixed places. Look samples
 * three of them, and a test compares its results from before, during and after an effect. An
 * effect shows only once frames have been drawn, so Frames stands between a switch and the next
 * look. The packaged folder is a global setting, which Dispose puts back.
 */
using System.Numerics;
using BrixEngine;
using BrixGame;
using Stage;
using Tests.Stage;

namespace Tests.Core;

/// <summary>Looks at a small scene with each effect on and off.</summary>
[Collection("stage")]
public sealed class ScreenEffectTests : PictureFixture
{
    /// <summary>
    /// Read by the field initialiser, before the constructor body points the setting elsewhere.
    /// </summary>
    private readonly string usual = Folders.Packaged;
    private readonly ShaderMod effects = new();
    private readonly Camera eye;

    public ScreenEffectTests()
    {
        Folders.Packaged = BuiltContent.Packaged;
        BuiltContent.LoadShaders();
        BrixRootCore.ResMgrImp = new ProjectResource();
        BrixRoot.Start(new SceneObject("Main"), null, bEditor: true);
        eye = MakeCamera();
        eye.SceneObject.Tag = "MainCamera";
        eye.Background = new Color(0.4f, 0.7f, 0.3f);
        BrixRoot.BrixCamera.Camera = eye;
        MakeSquare(new Color(0.9f, 0.5f, 0.2f), new Vector3(-0.5f, 0, 0));
        Frames();
    }

    public override void Dispose()
    {
        Folders.Packaged = usual;
        base.Dispose();
    }

    /// <summary>What an effect changes: the middle of a surface, the border of two colours, or the corner of the view.</summary>
    [Theory]
    [InlineData("LowHp", false, false, true)]
    [InlineData("Soul", true, true, true)]
    [InlineData("Blend", false, true, false)]
    public void An_effect_is_seen_while_it_is_on(string effect, bool surface, bool border, bool corner)
    {
        // The three flags say which places must change. Blend mixes neighbouring colours, so it
        // shows at the border but not within an even surface.
        var before = Look();
        Switch("Start", effect);
        Frames(2);
        var during = Look();
        Assert.Equal((surface, border, corner), (before.Surface != during.Surface, before.Border != during.Border, before.Corner != during.Corner));

        // The farm gets no light face for it, with its cameras, its glow and its sky.
        Assert.Equal((null, 1, CameraClear.Color), (LightFaceEffect.SingletonInst, Camera.All.Count, eye.Clear));

        // One switch for all who asked, but for the counted one.
        Switch("Start", effect);
        // Two starts and one stop: LowHp and Blend are off again, while Soul counts its starts and
        // stays on until the second stop.
        Switch("Stop", effect);
        Frames(2);
        Assert.Equal(effect == "Soul" ? during : before, Look());
        // For each effect at least one of these two stops is surplus. It must not push the count
        // of active effects below zero.
        Switch("Stop", effect);
        Switch("Stop", effect);
        Frames(2);
        Assert.Equal((before, 0), (Look(), effects.ActiveCount));
    }

    [Fact]
    public void The_scene_is_blurred_behind_a_sharp_window()
    {
        // The second camera draws the interface layer only, over the first one's picture, as it
        // clears nothing but depth. The first camera leaves that layer out.
        var screens = MakeCamera(order: 5, CameraClear.Depth);
        (screens.CullingMask, eye.CullingMask) = (1 << LayerDef.UI, ~(1 << LayerDef.UI));
        MakeSquare(new Color(1, 1, 1), new Vector3(0, -2, 0)).SceneObject.Layer = LayerDef.UI;
        Frames();
        // The two window samples lie 0.02 to either side of the square's left edge at x = -1,
        // where even a slight blur would change them.
        var (scene, window) = (Look().Border, (ColorAt(-0.98f, -2), ColorAt(-1.02f, -2)));

        effects.StartBlendShader();
        Frames(2);
        Assert.NotEqual(scene, Look().Border);
        Assert.Equal(window, (ColorAt(-0.98f, -2), ColorAt(-1.02f, -2)));
    }

    [Fact]
    public void What_has_moved_leaves_a_trail()
    {
        effects.StartMotionBlurShader();
        var ball = MakeSquare(new Color(0, 0, 0), new Vector3(1.5f, 3, 0));
        Frames(20);
        ball.Enabled = false;
        Frames(1);
        // One frame after the black square is gone its place must still be darker, by more than
        // 30, than 40 frames later when the trail has faded.
        var trail = Brightness(1.5f, 3);
        Frames(40);
        Assert.True(trail < Brightness(1.5f, 3) - 30);
        effects.StopMotionBlurShader();
    }

    [Fact]
    public void Another_view_comes_over_the_present_one_and_goes_with_the_cut()
    {
        var before = Look();
        // Magenta occurs nowhere else in the scene, so finding it at the surface proves that the
        // other view covers the usual one. Until the cut starts, the square must not be seen.
        var far = MakeSquare(new Color(1, 0, 1), new Vector3(0, 0, -40));
        (far.SceneObject.Layer, far.Transform.LocalScale) = (LayerDef.Scenario, new Vector3(10));
        Frames();
        Assert.Equal(before, Look());

        effects.StartScenarioCutShader();
        // Starting twice is on purpose: a single stop has to end the cut.
        effects.StartScenarioCutShader();
        Frames(40);
        Assert.Equal("ff00ff", Look().Surface);
        effects.StopScenarioCutShader();
        Frames(2);
        Assert.Equal(before, Look());
        Assert.Null(SceneObject.Find("scenario camera"));
    }

    [Fact]
    public void A_picture_dissolves_within_two_seconds()
    {
        var root = new SceneObject("UI Root");
        // With an empty mask and no clearing this camera adds nothing of its own to the picture.
        var camera = new SceneObject("UI Camera", root).Add<Camera>();
        (camera.Clear, camera.Order, camera.CullingMask) = (CameraClear.Nothing, 5, 0);
        FrameMgr.Instance.ResetUIRootForScreen(root);
        var before = Look();
        var module = new DissolveMod();
        module.Start();

        var blue = new Texture(1, 1, [0, 0, 255, 255]);
        module.StartDissolve(blue);
        Assert.Equal(10, CountBlue(module, frames: 1));
        // Asking for a white picture while the blue one dissolves must change nothing: after 29
        // frames in all some places are still blue, and after 62 the module has turned itself off.
        module.StartDissolve(Texture.White);
        Assert.InRange(CountBlue(module, frames: 28), 1, 9);
        CountBlue(module, frames: 33);
        Assert.Equal((before, false), (Look(), module.Enable));

        module.StartDissolve(blue);
        Assert.Equal(10, CountBlue(module, frames: 1));
    }

    /// <summary>
    /// Builds a name such as StartLowHpShader. Renaming such a method in ShaderMod breaks these
    /// tests only when they run, not when they are compiled.
    /// </summary>
    private void Switch(string what, string effect) => typeof(ShaderMod).GetMethod($"{what}{effect}Shader")!.Invoke(effects, null);

    private static (string Surface, string Border, string Corner) Look() => (ColorAt(-0.5f, 0), ColorAt(0.48f, 0), ColorAt(2, 3.7f));

    /// <summary>
    /// Adds up the red, green and blue bytes, so "ff00ff" gives 510 and the range is 0 to 765.
    /// </summary>
    private static int Brightness(float x, float y) => Convert.FromHexString(ColorAt(x, y)).Sum(static part => part);

    /// <summary>Of ten places across the screen, how many show the blue picture after that many frames.</summary>
    private int CountBlue(DissolveMod module, int frames)
    {
        for (var i = 0; i < frames; i++)
        {
            module.Update();
            Frames();
        }

        // The places lie on a slanted line from (-1.8, -3) to (1.8, 2.4). Only pure blue counts,
        // so a place that is half dissolved is left out.
        return Enumerable.Range(0, 10).Count(static i => ColorAt(-1.8f + i * 0.4f, -3 + i * 0.6f) == "0000ff");
    }
}
