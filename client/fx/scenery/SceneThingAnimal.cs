/*
 * Runs a bird through four states, one step a frame: it sits, takes fright when the viewer comes
 * within ScareRadius, flies off towards a random goal, and turns home once the viewer has drawn
 * back. StateUpdate picks the step; HeadFor sets course and speed, ToScarePosition carries the
 * bird along them, and Enter changes state and clip together. Unless OnStart finds all three
 * players and a camera control, hasScare stays false and the bird remains Idle.
 */
using System.Numerics;
using BrixEngine;
using Stage;

namespace BrixGame;

/// <summary>A bird that takes fright at the hero, flies up, and comes back to its place when he has gone.</summary>
public sealed class SceneThingAnimal : Behaviour
{
    private const float FlightHeight = 20;

    /// <summary>With the hero farther than this from where it took off, it waits in the air.</summary>
    private const float FlightRange = 20;

    private const float SlowestFlight = 3, Slowing = 2;
    private const float LandingDistanceSquared = 0.1f;

    /// <summary>The names of these players' objects are the names of the clips.</summary>
    public ClipPlayer? StandAnimation, StartScareAnimation, ScareAnimation;

    public float ScareRadius = 3;
    public float ScareSpeed = 6;

    /// <summary>How far to the side its goal may lie.</summary>
    public float ScareFlyR = 20;

    private string StartScareAnimName = "", standAnimName = "", scareAnimName = "";
    private bool hasScare;
    /// <summary>
    /// beginPos and beginRotation are its place on the ground, fixed in OnStart; startPos and
    /// endPos belong to the current flight and change with each HeadFor.
    /// </summary>
    private Vector3 startPos, endPos, beginPos, beginRotation;
    private double startTime;
    private float RunTime;
    private CameraControl? cameraCtrl;
    /// <summary>
    /// ToScarePosition wears ScareSpeed down, and HeadFor restores it from here for the next
    /// flight.
    /// </summary>
    private float Old_ScareSpeed = 6;
    private ClipPlayer? ani;

    public enum AnimalStates
    {
        Idle,
        StartScare,
        Scare,
        Back,
    }

    public AnimalStates state { get; private set; }

    protected override void OnStart()
    {
        if (StandAnimation is null || StartScareAnimation is null || ScareAnimation is null)
        {
            Log.Error("没有配置动物相关动作" + Name);
            return;
        }

        (Old_ScareSpeed, beginPos, beginRotation) = (ScareSpeed, Transform.Position, Transform.LocalEuler);
        (StartScareAnimName, standAnimName, scareAnimName) = (StartScareAnimation.Name, StandAnimation.Name, ScareAnimation.Name);
        // Without a default clip this is 0, and the bird takes off in the frame after its fright
        // if the hero is still near.
        RunTime = StartScareAnimation.DefaultClip?.Length ?? 0;
        cameraCtrl = Camera.Main?.Get<CameraControl>();
        hasScare = cameraCtrl is not null;
        ani = Get<ClipPlayer>();
        Enter(AnimalStates.Idle, standAnimName);
    }

    protected override void OnUpdate() => StateUpdate();

    private void StateUpdate()
    {
        switch (state)
        {
            case AnimalStates.Idle when CheckShouldScare():
                startTime = Time.Now;
                Enter(AnimalStates.StartScare, StartScareAnimName);
                break;
            // Tested before the time, so a hero who leaves just as the clip ends keeps it on the
            // ground.
            case AnimalStates.StartScare when !CheckShouldScare():
                Transform.Position = beginPos;
                Enter(AnimalStates.Idle, standAnimName);
                break;
            case AnimalStates.StartScare when Time.Now - startTime >= RunTime:
                HeadFor(Transform.Position + new Vector3(Chance.Between(-ScareFlyR, ScareFlyR), FlightHeight, Chance.Between(-ScareFlyR, ScareFlyR)));
                Enter(AnimalStates.Scare, scareAnimName);
                break;
            case AnimalStates.Scare:
                Flee();
                break;
            case AnimalStates.Back:
                ComeBack();
                break;
        }
    }

    private bool CheckShouldScare() => hasScare && Viewer.Distance(cameraCtrl, Transform.Position) < ScareRadius;

    private void Flee()
    {
        // Measured from the place of take-off, so the bird's own flight does not count. With
        // ScareRadius 3 it flies on up to 6, turns home between 6 and 20, and hangs still from 20.
        var distance = Viewer.Distance(cameraCtrl, startPos);
        if (distance >= FlightRange)
            return;

        ToScarePosition();
        if (distance <= 2 * ScareRadius)
            return;

        HeadFor(beginPos);
        // Set without Enter, so the flying clip goes on for the way home.
        state = AnimalStates.Back;
    }

    private void ComeBack()
    {
        ToScarePosition();
        // A long frame may carry it past its place.
        var rest = endPos - Transform.Position;
        // It lands within about 0.32 units, the root of 0.1, or once the rest of the way points
        // against the course.
        if (rest.LengthSquared() >= LandingDistanceSquared && Vector3.Dot(rest, endPos - startPos) > 0)
            return;

        (Transform.Position, Transform.LocalEuler) = (beginPos, beginRotation);
        Enter(AnimalStates.Idle, standAnimName);
    }

    private void ToScarePosition()
    {
        // From 6 units a second it takes about 1.5 seconds to slow to 3.
        if (ScareSpeed > SlowestFlight)
            ScareSpeed -= Slowing * Time.Delta;

        Transform.LookAt(endPos);
        Transform.Position += (endPos - startPos).Unit() * Time.Delta * ScareSpeed;
    }

    private void HeadFor(Vector3 goal) => (startPos, endPos, ScareSpeed) = (Transform.Position, goal, Old_ScareSpeed);

    private void Enter(AnimalStates next, string clip)
    {
        state = next;
        ani?.CrossFade(clip);
    }
}
