/*
 * Links the input manager's gestures to the scene's events, and turns pushes of the joystick into
 * an angle and a direction. The links are made once, in the static constructor, while Start sets
 * up the input manager and offers the stick's state through Functions.Common. OnStickMove and
 * OnStickMoveEnd write stickActive and stickDegree, from which those functions answer.
 */
using System.Numerics;
using BrixEngine;
using Stage;

namespace BrixGame;

/// <summary>Passes gestures on to those who listen to the scene, and tells where the joystick points.</summary>
public sealed class InputMod : BrixModule
{
    /// <summary>
    /// The order counts: it is also the priority, so where things overlap, an earlier layer wins.
    /// </summary>
    private static readonly int[] pickedLayers = [LayerDef.Animal, LayerDef.SpriteBuild, LayerDef.ModelBuild, LayerDef.Default];

    /// <summary>
    /// Keeps the last angle after the stick is let go; only stickActive tells whether it still
    /// holds.
    /// </summary>
    private float stickDegree;
    private bool stickActive;

    /// <summary>Once for the run: the input manager keeps its listeners while it is switched off.</summary>
    static InputMod()
    {
        var inputs = InputManager.Inst;
        // Events.Scene is read at each call, so listeners that are added later are reached, and
        // having none does no harm.
        inputs.OnSimpleTap += static gesture => Events.Scene.OnClickInScene?.Invoke(gesture);
        // A double tap is a click too, so the second of two quick taps is not lost to the scene.
        inputs.OnDoubleTap += static gesture => Events.Scene.OnClickInScene?.Invoke(gesture);
        inputs.OnShortTap += static gesture => Events.Scene.OnShortTap?.Invoke(gesture);
        inputs.OnLongTapStart += static gesture => Events.Scene.OnLongTapStart?.Invoke(gesture);
        inputs.OnLongTap += static gesture => Events.Scene.OnLongTap?.Invoke(gesture);
        inputs.OnLongTapEnd += static gesture => Events.Scene.OnLongTapEnd?.Invoke(gesture);
        inputs.OnDragStart += static gesture => Events.Scene.OnDragStart?.Invoke(gesture);
        inputs.OnDrag += static gesture => Events.Scene.OnDrag?.Invoke(gesture);
        inputs.OnDragEnd += static gesture => Events.Scene.OnDragEnd?.Invoke(gesture);
        inputs.OnPinchIn += static gesture => Events.Scene.OnPinchInScene?.Invoke(gesture);
        inputs.OnPinchOut += static gesture => Events.Scene.OnPinchOutScene?.Invoke(gesture);
        inputs.OnPinchEnd += static gesture => Events.Scene.OnPinchEnd?.Invoke(gesture);
        inputs.OnTwistEnd += static gesture => Events.Scene.OnTwistEnd?.Invoke(gesture);
        inputs.OnTouchDown += static gesture => Events.Scene.OnTouchDown?.Invoke(gesture);
        inputs.OnTouchUp += static gesture => Events.Scene.OnTouchUp?.Invoke(gesture);
        inputs.OnUIElementTouchUp += static gesture => Events.Scene.OnUIElementTouchUp?.Invoke(gesture);
        inputs.OnUIElementDrag += static gesture => Events.Scene.OnUIElementDrag?.Invoke(gesture);
    }

    public override void Start()
    {
        Enable = false;
        var inputs = InputManager.Inst;
        // Must come first: the settings below belong to the recognizer, and setting them without
        // one throws.
        inputs.Initialize();
        // One bit for each layer: layers 0 and 3 would give 1 | 8 = 9.
        inputs.PickableLayers = pickedLayers.Aggregate(0, static (mask, layer) => mask | 1 << layer);
        inputs.PriorityLayer = pickedLayers;
        inputs.LongTapTime = GameConst.LongTapTime;
        BrixRoot.BrixCamera.OnMainCameraReseted += inputs.SetPickCamera;

        Functions.Common.GetStickDirection += GetStickDirection;
        Functions.Common.StickIsActive += StickIsActive;
        Functions.Common.GetStickDegree += GetStickDegree;
    }

    public override void Dispose() => InputManager.Inst.Destroy();

    public bool StickIsActive() => stickActive;

    /// <summary>0 is straight up, 90 left, -90 right.</summary>
    public float GetStickDegree() => stickDegree;

    /// <summary>The joystick has been pushed to a place around its middle.</summary>
    public void OnStickMove(Vector2 value)
    {
        // A push to (1, 1), up and right, gives atan2(-1, 1), which is -45 degrees; only the
        // direction counts, not how far the stick is pushed.
        stickActive = true;
        // A minus in front would turn 0 into -0, and straight down into -180.
        stickDegree = float.RadiansToDegrees(MathF.Atan2(0 - value.X, value.Y));
        Events.Common.OnStickMove.SafeInvoke(stickDegree, false);
    }

    public void OnStickMoveEnd()
    {
        stickActive = false;
        // Listeners get the angle of the last push, since letting go does not change it.
        Events.Common.OnStickMoveEnd.SafeInvoke(stickDegree, false);
    }

    protected override bool EnableInCurrentState() => GameState.CurrentState == States.NORMAL;

    /// <summary>Where the joystick points in the scene, as the camera sees it.</summary>
    private Vector3 GetStickDirection()
    {
        // The old angle is still there, so without this check a released stick would go on
        // pointing.
        if (!stickActive)
            return Vector3.Zero;

        // Turns the camera's forward about the vertical axis, by the angle with its sign reversed:
        // 90 becomes -90, and 0 leaves forward as it is. The camera's tilt stays in the result.
        var turn = Rotations.FromEuler(0, -stickDegree, 0);
        return Vector3.Normalize(Vector3.Transform(BrixRoot.BrixCamera.Camera.Transform.Forward, turn));
    }
}
