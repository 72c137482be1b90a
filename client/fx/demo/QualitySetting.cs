/*
 * Gathers the camera's components for the panel, caps the resolution and makes the crowd of copied
 * heroes. OnStart adds what the panel cannot do without, and has to run before OnGui, which uses
 * those fields unchecked. Weather is only looked up and ss is left as it was set, so the panel
 * tests both before it shows their buttons. AddPlayers runs when its button is pressed, and finds
 * its model in mHero or through the light.
 */
using System.Numerics;
using BrixEngine;
using Stage;

namespace BrixGame;

/// <summary>Beside the camera of a test scene: a panel that tells of the machine and switches the parts of the picture.</summary>
[ForScripts]
public sealed partial class QualitySetting : GuiBehaviour
{
    private const float CopySpread = 4, DropHeight = 1000;

    private static readonly Vector2 largestScreen = new(1280, 800);

    /// <summary>Who is copied; without one, whom the light follows.</summary>
    public SceneObject? mHero;

    /// <summary>
    /// The single null stands for nothing to hide: HideButton then shows no button.
    /// </summary>
    public SceneObject?[] mHideObjs = [null];
    public int mHeroNum = 10;
    public SunShafts? ss;
    public string infoStr = "";

    private LightFaceEffect mLfe = null!;
    private ShowFPS mFps = null!;
    private testlutgrade? tl;
    private FastBloom? bo;
    private Camera mCacheCam = null!;
    private CameraControl cc = null!;
    private FollowTargetEditor fte = null!;
    private Weather? w;
    private XBloom? mb;

    [NativeOnly]
    public T GetAddComponent<T>() where T : Component, new() => SceneObject.GetOrAdd<T>();

    [NativeOnly]
    public T? GetxxComponent<T>() where T : Component => Get<T>();

    protected override void OnStart()
    {
        mFps = SceneObject.Add<ShowFPS>();
        mLfe = GetAddComponent<LightFaceEffect>();
        (tl, bo) = (SceneObject.Add<testlutgrade>(), SceneObject.Add<FastBloom>());
        (mCacheCam, cc, fte) = (GetAddComponent<Camera>(), GetAddComponent<CameraControl>(), GetAddComponent<FollowTargetEditor>());
        // These start switched off and wait for their buttons; fte would otherwise place the same
        // camera as cc.
        tl.Enabled = bo.Enabled = fte.Enabled = false;
        (mb, w) = (GetAddComponent<XBloom>(), GetxxComponent<Weather>());
        CapResolution();
        // Appended, so a text that infoStr already holds stays in front.
        infoStr += DescribeMachine();
    }

    private static void CapResolution()
    {
        var (width, height) = ((double)Screen.Size.X, (double)Screen.Size.Y);
        // Only a screen that is larger in both directions is shrunk: 3000 by 700 stays as it is.
        if (width <= largestScreen.X || height <= largestScreen.Y)
            return;

        // Multiplied first: 1920 times a rounded two thirds is less than 1280.
        var (limit, side) = largestScreen.X / width < largestScreen.Y / height ? (largestScreen.X, width) : (largestScreen.Y, height);
        // The tighter side sets the scale, which keeps the proportions and both limits: 1920 by
        // 1080 becomes 1280 by 720, and 1600 by 1200 becomes 1066 by 800. The casts drop the
        // fraction.
        Screen.Resize((int)(width * limit / side), (int)(height * limit / side), fullScreen: true);
    }

    private static string DescribeMachine() => $"""
        Device Model: {Device.Model}
        Device Name: {Device.Name}
        Device Type: {Device.Kind}
        OS Version: {Device.OperatingSystem}
        System Memory: {Device.MemorySize}
        Graphic Device Name: {Device.Graphics.Name}
        Graphic Device Version: ({Device.Graphics.Version})
        Graphic Device Type: ({Device.Graphics.Interface})
        Graphic Memory Size: {Device.Graphics.MemorySize}
        Graphic Max TexSize: {Device.Graphics.MaxTextureSize}
        Graphic Shader Level: {Device.Graphics.ShaderLevel}
        Support Compute Shader: {Device.Graphics.HasComputeShaders}
        Processor Count: {Device.ProcessorCount}
        Processor Type: {Device.Processor}
        Support 3D Texture: {Device.Graphics.Has3DTextures}
        NPOT Support: {Device.Graphics.HasOddSizes}
        Support Shadow: {Device.Graphics.HasShadows}
        """;

    private void AddPlayers()
    {
        // Set anew at each press, so another value in the field does not change how many are made.
        mHeroNum = 10;
        // PlayerControl makes its hero the light's target, so this usually finds the hero. If
        // there is none either, the loop below makes no copies.
        if (!mHero)
            mHero = mLfe.LookAtTarget?.SceneObject;

        for (var i = 0; i < mHeroNum && mHero; i++)
        {
            var copy = mHero!.Clone();
            // Otherwise the copy would obey the same keys and clicks as the hero.
            copy.Get<PlayerControl>()?.Enabled = false;
            // The ray starts about 1000 above the hero and is 2000 long, so it finds ground both
            // higher and lower than the hero's. A copy whose ray meets only triggers, or nothing,
            // stays where Clone put it.
            var above = mHero.Transform.Position + Chance.InBall() * CopySpread + Vector3.UnitY * DropHeight;
            var hits = Physics.CastAll(new Ray(above, -Vector3.UnitY), 2 * DropHeight);
            // Nobody can stand on a trigger.
            if (Array.FindIndex(hits, static hit => !hit.Collider.IsTrigger) is >= 0 and var first)
                copy.Transform.Position = hits[first].Point;
        }
    }
}
