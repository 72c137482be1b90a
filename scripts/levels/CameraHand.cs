using System.Numerics;
using BrixEngine;
using BrixEngine.Implement;
using Stage;

namespace BrixGame;

/// <summary>Lets the player move a level's camera, whichever rig it has: a drag turns it, a pinch brings it nearer, Q and E turn, R and F zoom, C takes the next mode.</summary>
internal static class CameraHand
{
    private const float DegreesPerPixel = 0.25f;
    private const float UnitsPerPixel = 0.03f;
    private const float KeyTurn = 45;
    private const float KeyZoom = 1.3f;
    private const float KeyTime = 0.5f;
    private const float LeastRadius = 4, MostRadius = 18;

    /// <summary>Seconds by which the camera trails the hero for each unit of its radius: from near by she would run out of the picture.</summary>
    private const float LagPerUnit = 0.5f / 13;

    /// <summary>Pixels a second of the finger that a held key stands for.</summary>
    private const float KeyPace = 300;

    private static readonly string[] sceneModes = ["normal", "follow", "drag", "scroll"];
    private static readonly ECameraBehaviourType[] behaviours =
    [
        ECameraBehaviourType.ENormal,
        ECameraBehaviourType.EFollow,
        ECameraBehaviourType.EDrag,
        ECameraBehaviourType.EScroll,
    ];

    /// <summary>In the order of <see cref="ECameraControlType"/>.</summary>
    private static readonly string[] engineModes = ["auto", "focus", "rail"];

    private static IBrixCamera Camera => BrixRoot.BrixCamera;

    private static ECameraBehaviourType? Mode => Camera.GetCameraControl()?.CurCameraBehaviourType;

    /// <summary>The farm moves its camera itself, and so does a level that brings its hero.</summary>
    private static bool IsInLevel => Camera.LookAtTarget?.SceneObject;

    private static bool IsLoose => Mode is ECameraBehaviourType.EDrag or ECameraBehaviourType.EScroll;

    /// <summary>"intro", or the name of a mode of the level's rig.</summary>
    public static void Obey(string word)
    {
        if (word != "intro")
            SetMode(Remarks.Choose(word, Mode is null ? engineModes : sceneModes));
        else if (Camera.GetCameraControl()?.clip is null)
            Remarks.NoSuchThing();
        else
            Camera.PlayIntroAnimation();
    }

    public static void Listen()
    {
        Events.Scene.OnDrag += static drag => Drag(drag.DeltaPosition);
        Events.Scene.OnPinchInScene += static pinch => Pinch(pinch.DeltaPinch);
        Events.Scene.OnPinchOutScene += static pinch => Pinch(pinch.DeltaPinch);
        Events.Scene.OnDragEnd += static _ => LetGo();
        Events.Scene.OnPinchEnd += static _ => LetGo();
    }

    public static void Update()
    {
        if (!IsInLevel)
            return;

        // A transition would take the camera out of these modes, and back onto its orbit.
        if (IsLoose || Mode == ECameraBehaviourType.EFollow)
            SteerByKeys();
        else
            GlideByKeys();

        if (Input.WasPressed(Key.C))
            NextMode();
    }

    private static void GlideByKeys()
    {
        if (Input.WasPressed(Key.Q) || Input.WasPressed(Key.E))
            Turn(Input.WasPressed(Key.E) ? KeyTurn : -KeyTurn);

        if (Input.WasPressed(Key.R) || Input.WasPressed(Key.F))
            Zoom(Input.WasPressed(Key.F) ? KeyZoom : 1 / KeyZoom, KeyTime);
    }

    private static void SteerByKeys()
    {
        var pixels = KeyPace * Time.Delta;
        if (Input.IsDown(Key.Q) || Input.IsDown(Key.E))
            Drag(new Vector2(Input.IsDown(Key.E) ? pixels : -pixels, 0));

        if (Input.IsDown(Key.R) || Input.IsDown(Key.F))
            Pinch(Input.IsDown(Key.R) ? pixels : -pixels);

        if (Input.WasReleased(Key.Q) || Input.WasReleased(Key.E) || Input.WasReleased(Key.R) || Input.WasReleased(Key.F))
            LetGo();
    }

    private static void NextMode()
    {
        if (Camera.GetCameraControl() is { } rig)
            SetMode((Array.IndexOf(behaviours, rig.defaultCameraBehaviourType) + 1) % behaviours.Length);
        else if (Camera.GetBrixCameraControl() is { } other)
            SetMode(((int)other.m_manualCameraType + 1) % engineModes.Length);
    }

    private static void SetMode(int index)
    {
        if (index < 0)
            return;

        if (Camera.GetCameraControl() is { } rig)
            rig.CurCameraBehaviourType = rig.defaultCameraBehaviourType = behaviours[index];
        else
            Camera.GetBrixCameraControl()?.m_manualCameraType = (ECameraControlType)index;

        // A wall may have pushed the following camera right up to the hero, and the orbit has kept that.
        if (IsInLevel && Mode == ECameraBehaviourType.ENormal && Camera.Radius < LeastRadius)
            Zoom(1, KeyTime);
    }

    private static void Turn(float degrees)
    {
        Camera.SmoothAngle(float.RadiansToDegrees(Camera.Angle) + degrees, 0, KeyTime);
        Camera.SetHoriAngle(Camera.HoriAngle + degrees, KeyTime, ETransitionType.ELerp);
    }

    private static void Zoom(float factor, float time)
    {
        Camera.SetDistance(Math.Clamp(Camera.Distance * factor, 2, 8), time / 2, ETransitionType.ESmooth);
        if (Mode is null)
            return;

        var radius = Math.Clamp(Camera.Radius * factor, LeastRadius, MostRadius);
        var height = Camera.Y * radius / MathF.Max(Camera.Radius, 0.1f);
        Camera.GetCameraControl()!.cameraSmoothing = LagPerUnit * radius;
        if (time == 0)
        {
            Camera.SetShift(radius, height, Camera.Angle);
            return;
        }

        Camera.SmoothRadius(radius, 0, time);
        Camera.SmoothY(height, 0, time);
    }

    private static void Drag(Vector2 delta)
    {
        if (!IsInLevel)
            return;

        var eye = Camera.Camera.Transform;
        if (Mode == ECameraBehaviourType.EFollow)
            Camera.GetCameraControl()!.UpdateCameraRot(delta.X, delta.Y);
        else if (IsLoose)
            Camera.Position -= (eye.Right * delta.X + eye.Forward.Flat().Unit() * delta.Y) * UnitsPerPixel;
        else
            Orbit(delta * DegreesPerPixel);
    }

    private static void Orbit(Vector2 degrees)
    {
        Camera.Angle += float.DegreesToRadians(degrees.X);
        Camera.SetHoriAngle(Camera.HoriAngle + degrees.X, 0, ETransitionType.ESoon);
        Camera.SetVertAngle(Math.Clamp(Camera.VertAngle - degrees.Y, 20, 80), 0, ETransitionType.ESoon);
    }

    private static void Pinch(float pixels)
    {
        if (!IsInLevel)
            return;

        var nearer = pixels * UnitsPerPixel;
        if (Mode == ECameraBehaviourType.EFollow)
            Camera.GetCameraControl()!.UpdateCameraZoom(-nearer);
        else if (IsLoose)
            Camera.Position += Camera.Camera.Transform.Forward * nearer;
        else
            Zoom(MathF.Exp(-nearer / 10), 0);
    }

    private static void LetGo()
    {
        if (Mode == ECameraBehaviourType.EFollow)
            Camera.GetCameraControl()!.UpdateCameraRot(0, 0);
    }
}
