using System.Numerics;
using Stage;

namespace BrixEngine;

/// <summary>An entity that moves: it plays clips and acts, walks, turns and casts a shadow.</summary>
/// <remarks>Clips are named without the actor: "run" is "hero_run" for the template "hero". One that the template lacks is fetched.</remarks>
[BrixGame.ForScripts]
public interface IBrixActorEntity : IEntity, IDetourSender
{
    /// <summary>Whether it finds its way around things, or walks straight.</summary>
    bool ClientDetour { get; set; }

    /// <summary>Whether it leans with the slope.</summary>
    bool RotateUpVector { get; set; }

    /// <summary>Units a second; never 0.</summary>
    float MoveSpeed { get; set; }

    /// <summary>Whether turns take time.</summary>
    bool RotateSmooth { get; set; }

    /// <summary>Whether parts with clips of their own become actors at the load, and play what this one plays.</summary>
    bool AutoPlaySubAnimation { get; set; }

    /// <summary>The rotation that it has, or is turning to.</summary>
    Quaternion RealRotation { get; }

    /// <summary>Seconds for a smooth turn; with <see cref="IsRotationSpeedUniform"/>, for half a circle.</summary>
    float RotationSpeed { get; set; }

    bool IsRotationSpeedUniform { get; set; }

    bool MoveSmooth { get; set; }

    string MoveAnimation { get; set; }

    /// <summary>Stands before the names of clips in place of the template's name.</summary>
    string? AnimationPrefix { get; set; }

    string StandAnimation { get; set; }

    /// <summary>Played before the move clip.</summary>
    string? SlowMoveAnimation { get; set; }

    /// <summary>Played between the move clip and the stand clip.</summary>
    string? BreakAnimation { get; set; }

    /// <summary>Seconds of fading between standing and moving.</summary>
    float MoveBlendTime { get; set; }

    /// <summary>Whether it runs on the spot when it is steered against a wall.</summary>
    bool StopPlayMoveAni { get; set; }

    /// <summary>Makes the next cross-fade, and only that one, a cut.</summary>
    bool NextAnimationNoCrossfade { get; set; }

    /// <summary>Whether moves leave the clips alone.</summary>
    bool IgnoreMoveAnimation { get; set; }

    /// <summary>How far below the actor its fake shadow belongs.</summary>
    float HeightAboveGround { get; set; }

    /// <summary>To be set after the load.</summary>
    EShadowType ShadowType { get; set; }

    /// <summary>Hangs an effect on the bind point, for some seconds if the time is above 0. The caller loads it.</summary>
    IEntity AddEffect(string name, string BindPoint, float time = 0);

    /// <summary>Deletes the first attached entity whose name contains the text.</summary>
    void DelEffect(string name);

    /// <summary>False when the actor cannot play clips.</summary>
    bool CrossFade(string name, float fadeLength = 0.3f, PlayMode mode = PlayMode.StopSameLayer, bool backToStand = true);

    void CrossFadeQueued(string name, float fadeLength = 0.3f, QueueMode queue = QueueMode.CompleteOthers, PlayMode mode = PlayMode.StopSameLayer, bool backToStand = true);

    /// <summary>Plays the clip once from the <see cref="BlendPoint"/> up, over whatever else plays. False when the clip is not at hand.</summary>
    bool PlayBlend(string name, float weight = 1);

    /// <summary>Whether it is on its way to a place, not steered.</summary>
    bool IsPathfinding { get; }

    /// <summary>Steers it: degrees clockwise from the direction in which the camera looks. May be repeated every frame.</summary>
    void MoveDir(float degree);

    /// <summary>Walks to the ground under a point of the screen.</summary>
    List<Vector3> MoveTo(float x, float y, Action? onReach = null);

    /// <summary>Walks to the place. The points of the way are the actor's own list, which changes with the next move.</summary>
    List<Vector3> MoveTo(Vector3 pos, Action? onReach = null);

    /// <summary>Faces the way that it goes again.</summary>
    void ResetRotation();

    void MoveTo(List<Vector3> path, Action? onReach = null);

    /// <summary>Walks towards the place and stops the distance short of it.</summary>
    List<Vector3> MoveClose(Vector3 pos, Action? onClose, float dis);

    void MoveStraight(Vector3 end, float speed, bool keeFace = false, bool keepAni = false, Action? onReach = null);

    /// <summary>Glides to the place, without turning and without a clip.</summary>
    void MoveStraightByTime(Vector3 end, float time, bool keepface = false, bool keepAni = false);

    /// <summary>Plays an act, beside those that run.</summary>
    /// <param name="mask">The kinds of steps that are left out.</param>
    /// <param name="fadeLenth">Below 0, every step fades as its file says.</param>
    IBrixEntityAct PlayAct(
        string name, ActType mask = 0, float speed = 1, bool immediatelyRun = false, bool isNotCheckPreLoad = false,
        float fadeLenth = -10, bool returnToStand = true);

    void PlayAnimation(AnimationType type);

    /// <summary>Plays the clip at once, from the given second on.</summary>
    void PlayAnimation(string name, PlayMode mode = PlayMode.StopSameLayer, bool backToStand = true, float time = 0);

    void PlayAudio(string name, bool bLoop = false);

    void PlayQueued(string name, QueueMode queue = QueueMode.CompleteOthers, PlayMode mode = PlayMode.StopSameLayer, bool backToStand = true);

    /// <summary>Stops all clips.</summary>
    void Stop();

    bool IsMoving { get; }

    void StopAct(string name);

    /// <summary>Stops all acts but the named ones.</summary>
    void StopAct(HashSet<string>? exclude = null);

    void StopAudio(string name);

    /// <summary>Stands still; nobody is told of an arrival.</summary>
    void StopMove();

    /// <summary>It sets out from one point of its way to the next.</summary>
    Action<Vector3, Vector3>? OnUserMoveTo { get; set; }

    /// <summary>It has arrived, was stopped or has bumped into somebody.</summary>
    Action? OnUserStopMove { get; set; }

    Action<IEntity>? OnCollision { get; set; }

    /// <summary>Called every frame, after it has moved.</summary>
    Action? OnUpdate { get; set; }

    /// <summary>The speed of all clips but the move clip, from their next start on.</summary>
    float AnimationSpeed { get; set; }

    /// <summary>The <see cref="MoveSpeed"/> that the move clip was made for.</summary>
    float DefaultMoveSpeed { get; set; }

    void PauseAct();

    void RestartAct();

    /// <summary>Ends a smooth turn and takes the rotation at once.</summary>
    void InterruptRotation(Quaternion target);

    /// <summary>Notes a clip as one that is played blended.</summary>
    void AddBlendedAnime(string name);

    void ClearBlendedAnime();

    /// <summary>Makes an actor of that template under the bind point. The caller loads it; it dies with this one.</summary>
    IBrixActorEntity AddActorAttach(string name, string bd);

    /// <summary>The seconds that are left of the act; 0 when it does not run.</summary>
    float GetActLifeTime(string name);

    /// <summary>The bone from which blended clips move the figure.</summary>
    string BlendPoint { get; set; }

    /// <summary>The kinds of ground that it may walk on, a bit each.</summary>
    void SetMoveFlags(int flag);

    void PauseAnimation();

    void RestartAnimation();

    /// <summary>Where its head shall look.</summary>
    void UpdateLookAtPos(Vector3 pos);

    /// <summary>Whether its head looks at anything.</summary>
    void SetLookaAtSwitch(bool switchFlag);

    /// <summary>Whether its steps push the grass aside.</summary>
    bool AffectGrass { get; set; }

    void ActorOutlineSwtich(bool openFlag);

    void SetFace(int faceIndex);

    /// <summary>Draws the models once more, with the effect's shader.</summary>
    void AddMaterialEffect(MaterialInfo effect);

    void RemoveMaterialEffect(MaterialInfo effect);

    /// <summary>Exchanges one shader of the models for the effect's, until the effect is stopped.</summary>
    void ReplaceMaterialEffect(MaterialInfo effect);

    void StopMaterialEffect(string effectName);

    /// <summary>Stops all effects that exchange a shader.</summary>
    void StopAllMatEffect();
}
