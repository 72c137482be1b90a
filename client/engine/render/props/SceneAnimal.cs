/*
 * Drives a figure through three states, with Idle as the hub. OnStart creates the figure from its
 * template and notes clip names and points; without a clip player the component switches itself
 * off. OnUpdate ends a scare or looks for a new one every frame and moves a walk on, while Think
 * picks the next act about once a second and only from Idle. A scare breaks off a walk, and the
 * next walk starts from wherever the creature stands.
 */
using System.Numerics;
using Stage;

namespace BrixEngine;

/// <summary>A small creature of a level: it stands, idles, wanders between way points, and takes fright when the viewer's hero comes near.</summary>
public sealed class SceneAnimal : Behaviour
{
    private const float ThinkInterval = 1;
    private const float ArrivalDistance = 1;
    /// <summary>
    /// Next(99) gives 0 to 98, so a rate of 0 never hits and one of 99 always does.
    /// </summary>
    private const int Chances = 99;

    public Template? Template;

    /// <summary>The names of these players' objects are the names of the clips.</summary>
    public ClipPlayer[] StandbyAnimations = [];
    public ClipPlayer? StandAnimation, RunAnimation, ScareAnimation;

    public float ScareRadius = 10;
    public Transform[] WayPoints = [];

    /// <summary>How far beside a way point a walk may end.</summary>
    public float PathWidth;
    public float WalkSpeed;

    /// <summary>Chances in 99, each second: to idle, and else to walk.</summary>
    public int StandByRate = 10, WalkRate = 30;

    private ClipPlayer? animation;
    private string runAnimName = "", standAnimName = "", scareAnimName = "";
    private string[] standbyAnimNames = [];
    private List<Vector3> points = [];
    private int currentIdx;
    private Vector3 startPos, endPos;
    private double lastThinkTime, startTime, scareStartTime;
    private float scareTime;
    private CameraControl? cameraCtrl;

    public enum AnimalStates
    {
        Idle,
        Run,
        Scare,
    }

    public AnimalStates State { get; private set; }

    protected override void OnStart()
    {
        animation = Template?.Create(SceneObject).Get<ClipPlayer>();
        if (animation is null)
        {
            Log.Error($"{SceneObject.Path} has no figure with clips");
            Enabled = false;
            return;
        }

        (animation.Transform.LocalPosition, animation.Transform.LocalRotation) = (Vector3.Zero, Quaternion.Identity);
        (runAnimName, standAnimName) = (RunAnimation?.Name ?? "", StandAnimation?.Name ?? "");
        standbyAnimNames = [.. StandbyAnimations.Select(static player => player.Name)];
        if (ScareAnimation is { } scare)
        {
            scareAnimName = scare.Name;
            // The scare player's own clip gives the length, else the figure's clip of that name;
            // with neither it is 0, and the scare ends as soon as time moves on.
            scareTime = scare.DefaultClip?.Length ?? animation[scareAnimName]?.Length ?? 0;
            cameraCtrl = Camera.Main?.Get<CameraControl>();
        }

        animation.PlayQueued(standAnimName);
        // The starting place is point 0, so the creature can also wander back there.
        points = [Transform.Position, .. WayPoints.Select(static point => point.Position)];
    }

    protected override void OnUpdate()
    {
        // No clip is started when the scare ends, as PlayOnce has already queued the standing one.
        if (State == AnimalStates.Scare)
            State = Time.Now - scareStartTime > scareTime ? AnimalStates.Idle : State;
        else if (!TakeFright() && State == AnimalStates.Run)
            Walk();

        if (Time.Now - lastThinkTime <= ThinkInterval)
            return;

        lastThinkTime = Time.Now;
        if (State == AnimalStates.Idle)
            Think();
    }

    private bool TakeFright()
    {
        if (Viewer.Distance(cameraCtrl, Transform.Position) is not { } distance || distance > ScareRadius)
            return false;

        (State, scareStartTime) = (AnimalStates.Scare, Time.Now);
        PlayOnce(scareAnimName);
        return true;
    }

    private void Walk()
    {
        var way = endPos - startPos;
        Transform.LookAt(Transform.Position + way.Unit());
        // Worked out from the start and the time passed, not added up frame by frame; the cap at
        // the way's length prevents overshooting.
        Transform.Position = startPos + way.Unit() * MathF.Min((float)(Time.Now - startTime) * WalkSpeed, way.Length());
        if (Vector3.Distance(Transform.Position, endPos) >= ArrivalDistance)
            return;

        State = AnimalStates.Idle;
        animation!.CrossFade(standAnimName);
    }

    private void Think()
    {
        var dice = Random.Shared;
        if (dice.Next(Chances) < StandByRate)
        {
            if (standbyAnimNames.Length > 0)
                PlayOnce(standbyAnimNames[dice.Next(standbyAnimNames.Length)]);
            return;
        }

        // A second throw, made only when the first has failed: with rates of 10 and 30 a walk
        // begins in 89/99 * 30/99, about 27 of 100 thoughts.
        if (dice.Next(Chances) >= WalkRate)
            return;

        // One point back, the same one or one on; at either end the clamp turns a step outwards
        // into staying.
        currentIdx = Math.Clamp(currentIdx + dice.Next(-1, 2), 0, points.Count - 1);
        var aside = Vector3.Transform(Vector3.UnitZ, Rotations.About(Vector3.UnitY, dice.NextSingle() * 360)) * dice.NextSingle() * PathWidth;
        (startPos, endPos, startTime, State) = (Transform.Position, points[currentIdx] + aside, Time.Now, AnimalStates.Run);
        animation!.CrossFade(runAnimName);
    }

    private void PlayOnce(string clip)
    {
        // A looping clip would not end and make way for the standing one queued below.
        animation![clip]?.Wrap = WrapMode.Once;
        animation.CrossFade(clip);
        animation.CrossFadeQueued(standAnimName);
    }
}
