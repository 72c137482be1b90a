/*
 * Static hooks that pass touch gestures to the code interested in them, next to scene notices and
 * a conversion from screen to world position. The gesture hooks are plain delegates, the others
 * use the SafeAction and SafeFunc types.
 */
using System.Numerics;
using Utils;

namespace BrixGame.Events;

/// <summary>Scene loading, touches in the scene, and screen positions as world positions.</summary>
[ForScripts]
public static class Scene
{
    public static SafeAction OnSceneLoad;
    /// <summary>
    /// Null while nobody listens, so raise it with a null check. Subscribe with += because a plain
    /// assignment drops the other handlers; an exception in one handler keeps later ones from
    /// running.
    /// </summary>
    public static Action<TouchGesture>? OnClickInScene;
    public static Action<TouchGesture>? OnLongTap;
    public static Action<TouchGesture>? OnLongTapStart;
    public static Action<TouchGesture>? OnLongTapEnd;
    public static Action<TouchGesture>? OnPinchInScene;
    public static Action<TouchGesture>? OnPinchOutScene;
    public static Action<TouchGesture>? OnPinchEnd;
    public static Action<TouchGesture>? OnTwistEnd;
    public static Action<TouchGesture>? OnDragStart;
    public static Action<TouchGesture>? OnDrag;
    public static Action<TouchGesture>? OnDragEnd;
    public static Action<TouchGesture>? OnTouchUp;
    public static Action<TouchGesture>? OnTouchDown;
    public static Action<TouchGesture>? OnShortTap;
    /// <summary>
    /// Touches on UI elements have hooks of their own, which scripts cannot reach.
    /// </summary>
    [NativeOnly] public static Action<TouchGesture>? OnUIElementTouchUp;
    [NativeOnly] public static Action<TouchGesture>? OnUIElementDrag;
    [NativeOnly] public static SafeAction<int, int> OnEnterStage;
    public static SafeFunc<Vector2, Vector3> FromScreenPos2WorldPos;
}
