using System.Numerics;
using Utils;

namespace BrixGame.Events;

/// <summary>The next-frame queue, the application's focus, the joystick and the cameras.</summary>
[ForScripts]
public static class Common
{
    public static SafeAction InitEngine;

    /// <summary>What runs once at the start of the next frame. Main thread only: others post to <see cref="NextFrameQueue"/>.</summary>
    public static SafeAction NextFrameExecute;

    [NativeOnly] public static SafeAction OnQueueActionEnd;
    public static SafeAction OnEnterGame;

    /// <summary>Arguments: the joystick's angle in degrees, false.</summary>
    [NativeOnly] public static SafeAction<float, bool> OnStickMove;

    /// <summary>Arguments: the joystick's last angle in degrees, false.</summary>
    [NativeOnly] public static SafeAction<float, bool> OnStickMoveEnd;

    [NativeOnly] public static SafeAction<ClientGmObject> OnClientGmObject;
    [NativeOnly] public static SafeAction<Vector2, Vector2> OptimizationDragEvent;
    public static SafeAction OnApplicationFocusLost;
    [NativeOnly] public static SafeAction OnApplicationQuit;
    [NativeOnly] public static SafeAction OnApplicationResume;
    [NativeOnly] public static SafeAction<bool> OnPickPictureResult;
    public static SafeAction DisableMainCamera;
    public static SafeAction EnableMainCamera;
}
