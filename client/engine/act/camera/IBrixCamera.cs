using System.Numerics;
using BrixEngine.Implement;
using BrixGame;
using Stage;

namespace BrixEngine;

/// <summary>The camera by which the player sees the scene, with the rigs that move it and the light that it sees.</summary>
/// <remarks>
/// A scene's camera may carry the scene rig (<see cref="CameraControl"/>), the engine rig (<see cref="BrixCameraControl"/>) and
/// a light face. What concerns one that it lacks reads as 0 and does nothing.
/// </remarks>
[ForScripts]
public interface IBrixCamera
{
    /// <summary>The camera in use. Another one replaces it, and its object dies.</summary>
    Camera Camera { get; set; }

    float Far { get; set; }

    /// <summary>The field of view in degrees; the scene rig glides to a new one.</summary>
    float Fov { get; set; }

    float Near { get; set; }

    /// <summary>How far from the look-at point the scene rig holds the camera, along the ground.</summary>
    float Radius { get; set; }

    /// <summary>How high above the look-at point the scene rig holds the camera.</summary>
    float Y { get; set; }

    /// <summary>Where on its orbit the scene rig holds the camera, in radians.</summary>
    float Angle { get; set; }

    float OrthographicSize { get; set; }

    /// <summary>Whether the look-at point trails a moving target instead of being carried along.</summary>
    bool IsSmooth { get; set; }

    /// <summary>The entity that a rig was last told to look at.</summary>
    IEntity? LookAtTarget { get; }

    /// <summary>How far ahead of its target the camera looks.</summary>
    float LookAtOffset { get; set; }

    /// <summary>From the look-at point to where the camera aims.</summary>
    Vector3 Offset { get; set; }

    float OffsetSmoothTime { set; }

    /// <summary>Glides <see cref="Offset"/> to the value within <see cref="OffsetSmoothTime"/>.</summary>
    Vector3 OffsetSmooth { set; }

    float OffSetAdjustSmoothTime { set; }

    /// <summary>Glides <see cref="OffSetAdjust"/> to the value within <see cref="OffSetAdjustSmoothTime"/>.</summary>
    Vector3 OffSetAdjustSmoothTo { set; }

    /// <summary>Moves the camera after it has aimed.</summary>
    Vector3 OffSetAdjust { get; set; }

    float YOffset { set; }

    float ZOffset { set; }

    float XOffset { set; }

    /// <summary>The camera's roll in degrees.</summary>
    float RotateOffset { set; }

    /// <summary>Puts the camera on a loaded entity at once.</summary>
    void LookAt(IEntity entity);

    void LookAt(Vector3 pos, Vector3 up);

    /// <summary>Lets the camera glide to a loaded entity, in about that many seconds.</summary>
    void ChangeLookAt(IEntity entity, float speed);

    Vector3 Position { get; set; }

    Quaternion Rotation { get; set; }

    /// <summary>Stops the rigs, so that somebody else may move the camera.</summary>
    void DisableMoveCameras();

    /// <summary>Gives the camera back to the rigs.</summary>
    void ResetToDefault();

    /// <summary>Another scene has brought another camera.</summary>
    Action<Camera>? OnMainCameraReseted { get; set; }

    /// <summary>Sets the whole orbit at once; the angle in radians.</summary>
    void SetShift(float radius, float y, float angle);

    /// <summary>Moves the radius to the value: after <paramref name="begin"/> seconds, within <paramref name="time"/>.</summary>
    void SmoothRadius(float value, float begin, float time);

    void SmoothY(float value, float begin, float time);

    /// <summary>Turns the short way to an angle in degrees.</summary>
    void SmoothAngle(float value, float begin, float time);

    /// <summary>Turns the long way to an angle in degrees.</summary>
    void SmoothAngle2(float value, float begin, float time);

    void SmoothOrSize(float value, float begin, float time);

    /// <summary>Starts a shake in place of a running one.</summary>
    /// <param name="iShakeType">The number of a <see cref="BrixCameraShake.CameraShakeType"/>.</param>
    void Shake(float force, float spring, float attenuation, float existTime, int iShakeType);

    /// <summary>Sets the orbit to which the camera returns from a transition area; the angle in radians.</summary>
    void CacheValue(float radius, float y, float angle);

    void PlayIntroAnimation();

    /// <summary>Carries the look-at point along with the target for this one frame.</summary>
    void InterruptSmooth();

    /// <summary>Ends a transition where it is.</summary>
    void StopCameraControlMove();

    /// <summary>The post effect of that kind, made when it is missing.</summary>
    T GetPostEffect<T>()
        where T : class, IBrixPostEffect, new();

    void RemovePostEffect<T>()
        where T : class, IBrixPostEffect;

    /// <summary>Whether the things and effects of the scene are left out of the picture.</summary>
    bool HideScene { get; set; }

    CameraControl? GetCameraControl();

    LightFaceEffect? GetLightFaceEffect();

    /// <summary>A start or an end of -9999 stays as it is.</summary>
    void SetFog(float intensity, float start, float end);

    float FogIntensity { get; set; }

    float FogStart { get; set; }

    float FogEnd { get; set; }

    float RoleLightAdjust { get; set; }

    /// <summary>The field of view that the engine rig keeps.</summary>
    float FOV { get; }

    /// <summary>The engine rig's yaw in degrees.</summary>
    float HoriAngle { get; }

    /// <summary>The engine rig's pitch in degrees.</summary>
    float VertAngle { get; }

    float Distance { get; }

    Vector3 TargetOffset { get; set; }

    Vector3 ShakeOffset { get; set; }

    /// <summary>Seconds in which the engine rig's look-at point catches up with its target.</summary>
    float FollowTime { get; set; }

    BrixCameraControl? GetBrixCameraControl();

    /// <summary>Gives the camera an engine rig if it has none.</summary>
    void CheckBrixCameraControl();

    void SetTarget(Transform? target, bool smooth);

    void SetHoriAngle(float value, float time, ETransitionType type);

    void SetVertAngle(float value, float time, ETransitionType type);

    void SetDistance(float value, float time, ETransitionType type);

    void SetFOV(float value, float time, ETransitionType type);

    /// <summary>Keeps the engine rig from moving the camera along those axes.</summary>
    void FrozenCamera(FrozenAxes axe);
}
