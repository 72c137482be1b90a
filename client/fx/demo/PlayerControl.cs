/*
 * Moves a hero in two ways that add up: KeyWalk shifts it directly while an arrow key is held, and
 * a click starts a timed run. OnStart hands the hero to the terrain and to the parts of the main
 * camera, and then stores the name and the clip player that Play needs. Each OnUpdate first calls
 * Listen, whose RunTo may set the direction, the seconds and the clip; the same frame then uses up
 * some of that time, or goes back to Idle once it is spent.
 */
using System.Numerics;
using BrixEngine;
using Stage;

namespace BrixGame;

/// <summary>The hero of a test scene: runs straight to where one clicks, and glides with the arrow keys. The right button turns the camera.</summary>
[ForScripts]
public sealed class PlayerControl : Behaviour
{
    private const float FadeSeconds = 0.3f;
    private const float RadiansAFrame = 0.05f;
    private const float ClickReach = 1024;

    /// <summary>The share of the screen's width, from the left, that belongs to the quality panel.</summary>
    private const float PanelShare = 0.2f;

    /// <summary>The clips, without the object's name before them.</summary>
    public string StandName = "Stand", RunName = "Run";

    public float mSpeed = 1;

    /// <summary>
    /// Seconds left of the run; at zero or below only the keys move the hero.
    /// </summary>
    private float mMoveTime;
    private Vector3 mMoveDir;
    private EAnimationType mAnimaType;
    private string mName = "";
    private ClipPlayer? mAnimation;

    /// <summary>A click on a screen or a button is not meant for the ground behind it.</summary>
    private bool isPressOnScreen;

    public enum EAnimationType
    {
        Idle,
        Run,
    }

    /// <summary>
    /// An object named Hero gives "Hero_Run" or "Hero_Stand". Before OnStart has stored the name,
    /// the part in front of the underscore is empty.
    /// </summary>
    public string GetAnimationName(EAnimationType type) => $"{mName}_{(type == EAnimationType.Run ? RunName : StandName)}";

    protected override void OnStart()
    {
        foreach (var renderer in SceneObject.GetAllInChildren<Renderer>().Where(static renderer => renderer is MeshRenderer or SkinnedMeshRenderer))
            renderer.SceneObject.Layer = LayerDef.Player;

        SceneObject.Find("TerrainX")?.Get<TerrainBehaviour>()?.Hero = Transform;
        if (Camera.Main is { } camera)
            TakeCamera(camera);

        (mName, mAnimation) = (Name, Get<ClipPlayer>());
    }

    protected override void OnUpdate()
    {
        if (Camera.Main is { } camera)
            Listen(camera);

        if (mMoveTime > 0)
        {
            // The seconds are fixed at the click, but each step uses the present mSpeed: a change
            // of speed in mid-run also changes how far the hero gets.
            mMoveTime -= Time.Delta;
            var place = Transform.Position += mMoveDir * mSpeed * Time.Delta;
            GrassInteraction.UpdatePos(place.X, place.Y, place.Z, 0, ETexMask.Grass);
        }
        else if (mAnimaType != EAnimationType.Idle)
        {
            // Reached only on the change from running, so that the fade is not begun anew in each
            // frame.
            Play(EAnimationType.Idle);
        }
    }

    private void TakeCamera(Camera camera)
    {
        camera.Get<LightFaceEffect>()?.LookAtTarget = Transform;
        if (camera.Get<CameraControl>() is { } rig)
        {
            (rig.radius, rig.Y) = (1, 1);
            rig.SetTarget(Transform);
        }

        camera.Get<FollowTargetEditor>()?.target = SceneObject;
        foreach (var area in SceneObject.FindAll<CameraTransitionArea>())
            area.target = Transform;
    }

    private void Listen(Camera camera)
    {
        var (ahead, right) = (camera.Transform.Forward.Flat().Unit(), camera.Transform.Right);
        KeyWalk(Key.Up, ahead);
        KeyWalk(Key.Down, -ahead);
        KeyWalk(Key.Right, right);
        KeyWalk(Key.Left, -right);
        if (Input.IsMouseDown(1))
            camera.Get<CameraControl>()?.angle += RadiansAFrame;

        // Noted at the press and used at the release, so a drag that starts on a button and ends
        // over the ground starts no run.
        if (Input.WasMousePressed(0))
            isPressOnScreen = Pointers.IsOverUI(Input.MousePosition);

        // On a screen 1280 wide, releases left of 256 are ignored. The mask limits the ray to the
        // layer Walk_Surface.
        if (Input.WasMouseReleased(0) && !isPressOnScreen && Input.MousePosition.X >= PanelShare * Screen.Size.X
            && Physics.Cast(camera.ScreenRay(Input.MousePosition), out var hit, ClickReach, 1 << LayerDef.Walk_Surface))
            RunTo(hit.Point);
    }

    private void KeyWalk(Key key, Vector3 way)
    {
        if (Input.IsDown(key))
            Transform.Position += way * mSpeed * Time.Delta;
    }

    private void RunTo(Vector3 goal)
    {
        // A way of 6 units at mSpeed 2 takes 3 seconds. mSpeed has to be above zero, as it divides
        // here.
        var way = goal - Transform.Position;
        (mMoveTime, mMoveDir) = (way.Length() / mSpeed, way.Unit());
        Transform.LookAt(goal);
        Play(EAnimationType.Run);
    }

    private void Play(EAnimationType type)
    {
        mAnimation?.CrossFade(GetAnimationName(type), FadeSeconds);
        mAnimaType = type;
    }
}
