/*
 * Runs a level's showpieces by word. Obey looks the word up in a fixed table and runs its action,
 * which as a rule finds its component in the scene at that moment through Exhibit or Flip. Begin
 * collects what Update needs, Update keeps the quality panel and the roofs current, and End lets
 * go of it all. The table is static, so the wish for the panel is static too, while the panel
 * itself belongs to the instance.
 */
using System.Numerics;
using BrixEngine;
using Stage;

namespace BrixGame;

/// <summary>Works the things of a level that wait for a call, most of them in the yard: a closed table of operations.</summary>
internal sealed class Exhibits
{
    private const float DarkSeconds = 4;

    /// <summary>Radius and height of the yard's camera, and of one that follows its hero.</summary>
    private const float Orbit = 13, FollowingOrbit = 9.1f;

    /// <summary>
    /// Names of scene objects, looked up when "dark" is given. One that the scene lacks yields
    /// null, which OfType drops.
    /// </summary>
    private static readonly string[] darkened = ["scarecrow", "crate", "carousel", "balloon"];

    /// <summary>
    /// Obey takes the first entry whose word fits exactly, capitals included, so words must differ.
    /// Help lists them in this order.
    /// </summary>
    private static readonly Operation[] operations =
    [
        new("shatter", "the crate bursts", static () => Exhibit<Test>()?.ToTest()),
        new("dark", "things darken for a while", static () => Exhibit<EffectBlackScene>()?.SceneBlack(DarkSeconds, [.. darkened.Select(SceneObject.Find).OfType<SceneObject>()])),
        new("pause", "they stay dark", static () => Exhibit<EffectBlackScene>()?.Pause()),
        new("resume", "their time runs on", static () => Exhibit<EffectBlackScene>()?.Resume()),
        new("vanish", "the neighbour fades away", static () => Exhibit<CereatRoleFadeInOut>()?.FadeOut()),
        new("appear", "he is back", static () => Exhibit<CereatRoleFadeInOut>()?.FadeIn()),
        new("veil", "one sees through the linden", static () => Exhibit<TransparentObject>()?.Transparent()),
        new("unveil", "it is solid", static () => Exhibit<TransparentObject>()?.Solid()),
        new("board", "pumpkins take the rides", static () => Exhibit<LODMoveControl>()?.Enabled = true),
        new("glass", "yellow is drawn over red", static () => Exhibit<ModifyRenderQueue>()?.change = true),
        new("fountain", "its next frozen moment", StepFountain),
        new("fire", "large or small", ScaleFire),
        new("lens", "the device's camera", Lens),
        new("turn", "its other camera", static () => Exhibit<PhotoCam>()?.ChangeCamera()),
        new("photo", "saves a photo", static () => Exhibit<PhotoCam>()?.OnPhote()),
        new("follow", "the camera follows; try the arch", Follow),
        new("fly", "right button and W A S D Q E", Fly),
        new("train", "the camera shakes", Shake),
        new("projector", "light under the pointer", Project),
        new("panel", "the quality panel", static () => wantsPanel ^= Exhibit<QualitySetting>() is not null),
        new("lines", "the developer's lines", static () => DebugView.IsOn = !DebugView.IsOn),
        new("culling", "the meadow's occlusion culling", static () => Flip<OcclusionCulling>()),
    ];

    /// <summary>
    /// The word "panel" turns it over, but only where there is a panel; Update carries it out.
    /// </summary>
    private static bool wantsPanel;

    private QualitySetting? panel;
    private List<TransparentAreaX2> roofs = [];
    private Transform? hero;

    /// <summary>
    /// The separator is a backslash followed by an n, two characters, as in the help texts of
    /// LevelOrders.
    /// </summary>
    public static string Help => string.Join("\\n", operations.Select(static operation => $"<b>{operation.Word}</b> {operation.Help}"));

    /// <summary>
    /// Looked up anew at each use; null without a main camera or without a rig on it, which callers
    /// must allow for.
    /// </summary>
    private static CameraControl? Rig => Camera.Main?.Get<CameraControl>();

    public static void Obey(string word)
    {
        if (Array.Find(operations, operation => operation.Word == word) is { } found)
            found.Run();
        else
            Remarks.Say($"A level can do {string.Join(", ", operations.Select(static operation => operation.Word))}.");
    }

    /// <summary>
    /// Searches once, so that Update need not. The developer's lines and the wish for the panel are
    /// static and would otherwise carry over from the level before.
    /// </summary>
    public void Begin()
    {
        (roofs, hero, DebugView.IsOn) = ([.. SceneObject.FindAll<TransparentAreaX2>()], First<PlayerControl>()?.Transform, false);
        (panel, wantsPanel) = (First<QualitySetting>(), true);
        // The yard's hero has put the rig on an orbit of 1 by 1.
        if (hero)
            BrixRoot.BrixCamera.SetShift(Orbit, Orbit, BrixRoot.BrixCamera.Angle);

        // What stands in the way is judged by the follower's target, which it has only once it was given the orbit.
        if (First<OcclusionTransparent>() is not null && Rig is { } rig)
            rig.ResetFollowParam(rig.radius, rig.Y, rig.angle);
    }

    public void Update()
    {
        // The panel lies over all screens, and would take the console's taps.
        panel?.Enabled = wantsPanel && FrameMgr.Instance.GetFrame(GMUILogic.Template) is not { Visible: true };
        foreach (var roof in roofs)
            roof.UpdateTransparent(hero);
    }

    /// <summary>
    /// With no panel and an empty list, a later Update does nothing.
    /// </summary>
    public void End() => (roofs, hero, panel) = ([], null, null);

    /// <summary>
    /// Inactive ones count too: "lens" switches its whole object off, and must find it again to
    /// switch it on.
    /// </summary>
    private static T? First<T>() where T : Component => SceneObject.FindAll<T>(includeInactive: true).FirstOrDefault();

    /// <summary>What an operation works on. A level that has none says so.</summary>
    private static T? Exhibit<T>() where T : Component
    {
        var exhibit = First<T>();
        if (exhibit is null)
            Remarks.NoSuchThing();

        // Null comes back only after the remark has been made, so callers can simply stop.
        return exhibit;
    }

    /// <summary>Switches a component on or off, and answers which; none in a level without it.</summary>
    private static bool? Flip<T>() where T : Component => Exhibit<T>() is { } component ? component.Enabled = !component.Enabled : null;

    private static void StepFountain()
    {
        // The remainder keeps the time from growing without end: from 0 it goes to 0.3, 0.6, 0.9,
        // and then to 0.35, since 0.9 % 0.85 leaves 0.05.
        if (Exhibit<ParticlePause>() is { } fountain)
            fountain.time = fountain.time % 0.85f + 0.3f;
    }

    private static void ScaleFire()
    {
        // Both sizes lie on either side of 2, so the word alternates between them whatever scale
        // the scene began with.
        if (Exhibit<ScaleParticle>() is { } fire)
            fire.Scale = fire.Scale < 2 ? 3.5f : 1.5f;
    }

    private static void Lens()
    {
        if (Exhibit<PhotoCam>()?.SceneObject is { } lens)
            lens.SetActive(!lens.ActiveSelf);
    }

    private static void Follow()
    {
        if (Exhibit<PlayerControl>() is null || Rig is not { } rig)
            return;

        // Every mode but following leads to following; from there it goes back to normal, not to
        // the mode before.
        var follows = rig.CurCameraBehaviourType != ECameraBehaviourType.EFollow;
        rig.CurCameraBehaviourType = follows ? ECameraBehaviourType.EFollow : ECameraBehaviourType.ENormal;
        rig.radius = rig.Y = follows ? FollowingOrbit : Orbit;
    }

    private static void Fly()
    {
        // Null means that the level has no such camera; Exhibit has said so already.
        if (Flip<SceneBehCamera>() is not { } flies)
            return;

        // The rig is on just when the flying camera is off, so that the two do not both steer.
        Rig?.Enabled = !flies;
        First<FollowTargetEditor>()?.Enabled = false;
    }

    private static void Shake()
    {
        // Null, for a level without the component, must not count as off, hence the comparison.
        // Once the shaking stops, its offset is cleared from the rig.
        if (Flip<Shake_on_train>() == false)
            Rig?.offSetAdjust = default;
    }

    private static void Project()
    {
        if (Flip<projectDemo>() is not { } projects || LightFaceEffect.SingletonInst is not { } light)
            return;

        // Flip has answered, so the component exists.
        First<projectDemo>()!.Test.SetActive(projects);
        // Switched off, the light goes back to what the rig looks at, and shines straight down.
        if (!projects)
            (light.LookAtTarget, light.lightfaceCamDir) = (Rig?.LookAt, -Vector3.UnitY);
    }

    private sealed record Operation(string Word, string Help, Action Run);
}
