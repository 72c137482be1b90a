/*
 * Gives each kind of step a bit of its own, so that one value can hold a set of kinds.
 * BrixEntityAct ANDs a step's kind with its TypeFilters and leaves the step out when they share a
 * bit.
 */
namespace BrixEngine;

/// <summary>The kinds of an act's steps, a bit each.</summary>
[Flags]
public enum ActType
{
    /// <summary>
    /// Shares no bit with a filter, so a step of this kind is not filtered out.
    /// </summary>
    None = 0,
    SceneEffect = 1 << 0,
    ActorEffect = 1 << 1,
    ActorSound = 1 << 2,
    AnimationQueue = 1 << 3,
    ChangeShader = 1 << 4,
    CameraShake = 1 << 5,
    CameraCurve = 1 << 6,
    Event = 1 << 7,
    AttachVisible = 1 << 8,
    ParaCurve = 1 << 9,
    ActorVisible = 1 << 10,
    EffectToTarget = 1 << 11,
    EffectToPos = 1 << 12,
    EffectRandomToTarget = 1 << 13,
    TurnToTarget = 1 << 14,
    ActivePosSceneEffect = 1 << 15,
    AttachTarget = 1 << 16,
    MoveTargetToPos = 1 << 17,
    ActorShake = 1 << 18,
    DetachBinding = 1 << 19,
    CameraControl = 1 << 20,
    ChangeWeather = 1 << 21,
    TurnDegree = 1 << 22,
    ActorAttachment = 1 << 23,
    LinkEffect = 1 << 24,
    HideScene = 1 << 25,
    SceneDark = 1 << 26,
    CameraAttach = 1 << 27,
    MotionShadow = 1 << 28,
    CameraPath = 1 << 29,
    ActorScale = 1 << 30,
}
