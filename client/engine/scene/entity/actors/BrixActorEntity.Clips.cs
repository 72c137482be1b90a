/*
 * Turns short clip names into the actor's full ones and plays them on the ClipPlayer of the loaded
 * object: at once, faded, queued or blended from one bone upwards. CanPlay guards the play
 * requests and rewrites the name. A clip that the player lacks is fetched, and StartClip runs on
 * its arrival only if it is still the one awaited. Requests are mostly repeated on the follower
 * attachments, which derive their own clip names. The player and the animator are set after a load
 * and dropped by ReleaseClips, so code here must expect them to be null.
 */
using System.Diagnostics.CodeAnalysis;
using BrixEngine.Implement;
using Stage;

namespace BrixEngine;

// The actor's clips: their names, fetching them, and all ways to play them.
public sealed partial class BrixActorEntity
{
    private const string ANIM_SUFFIX = ".anim";
    private const float UsualFade = 0.3f;
    /// <summary>
    /// Blended clips play on this layer; EndBlend puts them back on layer 0.
    /// </summary>
    private const int BlendLayer = 2;

    /// <summary>
    /// Holds the names as they were given; they become full names only when CheckBlendAnim asks.
    /// </summary>
    private readonly List<string> _gBendAnime = [];
    /// <summary>
    /// Keyed by full clip name. The point is kept with it because BlendPoint may have changed by
    /// the time the blend ends.
    /// </summary>
    private readonly Dictionary<string, (string Point, int Number)> _nblendPoint = [];
    /// <summary>
    /// The states that PauseAnimation has set to speed 0, until RestartAnimation or ReleaseClips
    /// clears them.
    /// </summary>
    private readonly List<ClipState> _playingStates = [];
    /// <summary>
    /// Clips added to the player from outside the template, each with the asset name needed to give
    /// it back.
    /// </summary>
    private readonly List<(string Asset, AnimationClip Clip)> fetchedClips = [];
    /// <summary>
    /// The prefix is part of the key, so a new AnimationPrefix cannot return a name made with the
    /// old one.
    /// </summary>
    private readonly Dictionary<(string Prefix, string Name), string> clipNames = [];
    private Animator? _animator;
    private ClipPlayer? animation;
    private SpringManager? mSpringManger;
    private HeadLookController? mHeadCtrl;
    private Transform? _blendTrans;
    /// <summary>
    /// Full name of the clip last asked for while missing. A newer request overwrites it, and the
    /// older clip is then not started when it arrives.
    /// </summary>
    private string _waitAni = "";
    /// <summary>
    /// Only counts up, so a clip that is blended again gets a new number and a holder of the old
    /// one can tell the difference.
    /// </summary>
    private int blends;

    public string MoveAnimation { get; set; } = "run";

    public string StandAnimation { get; set; } = "stand";

    public string? SlowMoveAnimation { get; set; }

    public string? BreakAnimation { get; set; }

    public string? AnimationPrefix { get; set; }

    public float MoveBlendTime { get; set; } = UsualFade;

    public bool StopPlayMoveAni { get; set; } = true;

    public bool NextAnimationNoCrossfade { get; set; }

    public bool IgnoreMoveAnimation { get; set; }

    public float AnimationSpeed
    {
        get;
        set
        {
            if (value == field)
                return;

            field = value;
            // Goes to all attached actors, not only the followers. Clips that already play keep
            // their speed until SetClipSpeed or RestartAnimation reaches them.
            foreach (var actor in Attaches.OfType<BrixActorEntity>())
                actor.AnimationSpeed = value;
        }
    } = 1;

    /// <summary>The act step that has set the speed last, and takes it back unless somebody else has changed it.</summary>
    internal BrixActAnimation? Pacer { get; set; }

    public string BlendPoint
    {
        get;
        set
        {
            // A new name makes the cached bone stale; it is looked up again on the next read.
            if (value != field)
                (field, _blendTrans) = (value, null);
        }
    } = "Bip001 Spine";

    /// <summary>The bone that <see cref="BlendPoint"/> names.</summary>
    public Transform? BlendTransform
    {
        get
        {
            if (string.IsNullOrEmpty(BlendPoint))
                return null;

            return _blendTrans ? _blendTrans : _blendTrans = GetBindPoint(BlendPoint);
        }
    }

    [MemberNotNullWhen(true, nameof(animation))]
    private bool HasPlayer => IsLoaded && animation;

    /// <summary>The full name of a clip: the actor's prefix, and what follows the last underscore of the name.</summary>
    public string GetAniName(string name)
    {
        var prefix = string.IsNullOrEmpty(AnimationPrefix) ? Name : AnimationPrefix;
        if (clipNames.TryGetValue((prefix, name), out var known))
            return known;

        var bare = string.IsNullOrEmpty(AnimationPrefix) ? Name.Replace(AssetKinds.Template, "") : prefix;
        return clipNames[(prefix, name)] = $"{bare}_{name[(name.LastIndexOf('_') + 1)..]}";
    }

    public void PlayAnimation(AnimationType type)
    {
        // With no Animator, the lower-case name of the enum value serves as the clip name.
        if (!_animator)
            CrossFade(type.ToString().ToLowerInvariant());

        AnimatorConfig.GetParam(type)?.ExecuteParam(_animator);
    }

    public void PlayAnimation(string name, PlayMode mode = PlayMode.StopSameLayer, bool backToStand = true, float time = 0)
    {
        if (!CanPlay(ref name))
            return;

        StartOrAwait(new ClipStart(name, mode, backToStand, time, Fade: null));
        for (var i = 0; i < Attaches.Count; i++)
            Follower(i)?.PlayAnimation(name, mode, backToStand, time);
    }

    /// <summary>
    /// True also covers a clip that has yet to be fetched: it means that the request was taken, not
    /// that the clip plays already.
    /// </summary>
    public bool CrossFade(string name, float fadeLength = UsualFade, PlayMode mode = PlayMode.StopSameLayer, bool backToStand = true)
    {
        if (NextAnimationNoCrossfade)
        {
            // Cleared before the call, so that the flag serves for one fade only.
            NextAnimationNoCrossfade = false;
            PlayAnimation(name, mode, backToStand);
            return true;
        }

        if (!CanPlay(ref name))
            return false;

        StartOrAwait(new ClipStart(name, mode, backToStand, Time: 0, fadeLength));
        for (var i = 0; i < Attaches.Count; i++)
            Follower(i)?.CrossFade(name, fadeLength, mode, backToStand);

        return true;
    }

    public void CrossFadeQueued(
        string name,
        float fadeLength = UsualFade,
        QueueMode queue = QueueMode.CompleteOthers,
        PlayMode mode = PlayMode.StopSameLayer,
        bool backToStand = true)
    {
        if (!CanPlay(ref name))
            return;

        // Tested after CanPlay, so a refused request does not use up the flag.
        if (NextAnimationNoCrossfade)
        {
            NextAnimationNoCrossfade = false;
            PlayQueued(name, queue, mode, backToStand);
            return;
        }

        // Followers come first and without a return to stand: OnClipStarted below queues the stand
        // clip through PlayQueued, which passes it on to them, and it must come after this clip.
        for (var i = 0; i < Attaches.Count; i++)
            Follower(i)?.CrossFadeQueued(name, fadeLength, queue, mode, backToStand: false);

        LeaveBlend(name, queue);
        // When the player does not take the clip, it is fetched for later requests only. No
        // ClipStart is handed over, so it does not start on arrival.
        if (animation.CrossFadeQueued(name, fadeLength, queue, mode))
            OnClipStarted(name, backToStand);
        else
            Fetch(name);
    }

    public void PlayQueued(string name, QueueMode queue = QueueMode.CompleteOthers, PlayMode mode = PlayMode.StopSameLayer, bool backToStand = true)
    {
        if (!CanPlay(ref name))
            return;

        for (var i = 0; i < Attaches.Count; i++)
            Follower(i)?.PlayQueued(name, queue, mode, backToStand);

        LeaveBlend(name, queue);
        if (animation.PlayQueued(name, queue, mode))
            OnClipStarted(name, backToStand);
        else
            Fetch(name);
    }

    public bool PlayBlend(string name, float weight = 1)
    {
        if (!CanPlay(ref name))
            return false;

        // A missing clip is fetched, but the blend is not made up for later; the caller has to ask
        // again.
        if (animation[name] is not { } state)
        {
            Fetch(name);
            return false;
        }

        SetClipSpeed(name);
        if (BlendTransform is not { } bone)
            return true;

        // A clip may still be mixed at another bone from an earlier blend. That mixing has to go
        // before the new bone is added.
        EndBlend(name);
        _nblendPoint[name] = (BlendPoint, ++blends);
        mSpringManger?.RemoveMix(name);
        state.AddMixing(bone);
        (state.Weight, state.Wrap, state.IsAdditive, state.Layer) = (weight, WrapMode.Once, false, BlendLayer);
        animation.Play(name);
        return true;
    }

    /// <summary>Stops a clip that was blended, unless it was started anew for the whole figure.</summary>
    public void ClearBlend(string name)
    {
        // CanPlay must come first, since it makes the full name under which blends are stored. If
        // StartClip has already ended the blend, EndBlend answers false and the clip plays on.
        if (CanPlay(ref name) && EndBlend(name))
            animation.Stop(name);
    }

    public void AddBlendedAnime(string name)
    {
        if (!_gBendAnime.Contains(name))
            _gBendAnime.Add(name);
    }

    public void ClearBlendedAnime() => _gBendAnime.Clear();

    /// <summary>Whether one of the clips plays that are noted as blended.</summary>
    public bool CheckBlendAnim()
    {
        foreach (var name in _gBendAnime)
        {
            if (HasPlayer && animation.IsPlayingClip(GetAniName(name)))
                return true;
        }

        return false;
    }

    public void Stop()
    {
        if (!HasPlayer)
            return;

        animation.Stop();
        for (var i = 0; i < Attaches.Count; i++)
            Follower(i)?.Stop();
    }

    public void PauseAnimation()
    {
        if (!HasPlayer)
            return;

        // Only enabled states are held and remembered; the others keep their speed.
        foreach (var state in animation.States.Where(state => state.Enabled))
        {
            state.Speed = 0;
            _playingStates.Add(state);
        }

        for (var i = 0; i < Attaches.Count; i++)
            Follower(i)?.PauseAnimation();
    }

    public void RestartAnimation()
    {
        // The speed is taken from the present AnimationSpeed, so a change made during the pause
        // takes effect now.
        foreach (var state in _playingStates)
            state.Speed = AnimationSpeed;

        _playingStates.Clear();
        for (var i = 0; i < Attaches.Count; i++)
            Follower(i)?.RestartAnimation();
    }

    /// <summary>Which blend of the actor's the clip is in, counted from 1; 0 if it is in none.</summary>
    internal int BlendOf(string name) => _nblendPoint.GetValueOrDefault(GetAniName(name)).Number;

    /// <summary>Gives the clips that play or wait the speed with which they would start now.</summary>
    internal void RefreshClipSpeeds()
    {
        if (!HasPlayer)
            return;

        // Those that a pause holds get theirs when they go on.
        foreach (var state in animation.States.Except(_playingStates))
            SetClipSpeed(state.Name);

        for (var i = 0; i < Attaches.Count; i++)
            Follower(i)?.RefreshClipSpeeds();
    }

    /// <summary>A fetched clip has come. Answers whether the actor can play it now.</summary>
    public bool OnLoadAnim(string name, StageObject? clip)
    {
        if (clip is not AnimationClip fetched)
        {
            Log.Error("animation loaded: " + name + " but animation clip is null ......");
            return false;
        }

        // A clip that was asked for twice may be playing by now: a second copy would stop it.
        if (!HasPlayer || animation[name] is not null)
        {
            BrixRootCore.ResMgr.ReleaseAsset(name + ANIM_SUFFIX, fetched);
            // True if the player already has the clip, so a waiting start can still go ahead;
            // false if the object or its player is gone.
            return HasPlayer;
        }

        animation.Add(fetched, name);
        fetchedClips.Add((name + ANIM_SUFFIX, fetched));
        return true;
    }

    /// <summary>Whether a request for the clip makes sense; then the name is the clip's full one.</summary>
    [MemberNotNullWhen(true, nameof(animation))]
    private bool CanPlay(ref string name)
    {
        if (!HasPlayer || string.IsNullOrEmpty(name))
            return false;

        name = GetAniName(name);
        return true;
    }

    /// <summary>
    /// Call only after CanPlay, which ensures a player and a full name. A fade whose clip is in no
    /// bundle ends in a warning; a cut is fetched without that check.
    /// </summary>
    private void StartOrAwait(ClipStart start)
    {
        if (animation![start.Name] is not null)
        {
            StartClip(start);
            return;
        }

        _waitAni = start.Name;
        if (start.Fade is not null && BrixRootCore.ResMgr.GetBundleName(start.Name + ANIM_SUFFIX).Length == 0)
            Log.Warn("Cannot find animation:" + start.Name + ANIM_SUFFIX);
        else
            Fetch(start.Name, start);
    }

    /// <summary>Makes a clip that was blended one for the whole figure again. Answers whether it was.</summary>
    private bool EndBlend(string name)
    {
        // The entry is removed even when the player has no such clip; the answer is then false, as
        // there is no state to restore.
        if (!_nblendPoint.Remove(name, out var blend) || animation![name] is not { } state)
            return false;

        if (GetBindPoint(blend.Point) is { } bone)
            state.RemoveMixing(bone);

        (state.Weight, state.Wrap, state.Layer) = (1, state.Clip.Wrap, 0);
        return true;
    }

    /// <summary>The clip is to be queued for the whole figure. Until then it may still play in its blend.</summary>
    private void LeaveBlend(string name, QueueMode queue)
    {
        // A clip that is still playing keeps its mixing unless it is to start now; otherwise its
        // blend would spread to the whole figure in mid-play.
        if (queue == QueueMode.PlayNow || !animation!.IsPlayingClip(name))
            EndBlend(name);
    }

    private void StartClip(ClipStart start)
    {
        // The blend has to end before the clip starts, or it would move only the bones above the
        // blend point.
        EndBlend(start.Name);
        if (start.Time > 0)
            animation![start.Name]!.Time = start.Time;

        mSpringManger?.AddMix(start.Name);
        if (start.Fade is { } seconds)
            animation!.CrossFade(start.Name, seconds, start.Mode);
        else
            animation!.Play(start.Name, start.Mode);

        OnClipStarted(start.Name, start.BackToStand);
    }

    private void OnClipStarted(string name, bool backToStand)
    {
        SetClipSpeed(name);
        // Passing false here ends the chain; otherwise each stand clip would queue another one.
        if (backToStand)
            PlayQueued(StandAnimation, backToStand: false);
    }

    private void SetClipSpeed(string name)
    {
        // The move clip follows the ground speed: MoveSpeed 6 with DefaultMoveSpeed 4 gives 1.5. A
        // default of 0 gives 1 and avoids the division. Other clips take AnimationSpeed, and a
        // missing clip is skipped.
        var pace = DefaultMoveSpeed == 0 ? 1 : MoveSpeed / DefaultMoveSpeed;
        animation?[name]?.Speed = name == GetAniName(MoveAnimation) ? pace : AnimationSpeed;
    }

    private void Fetch(string name, ClipStart? waiting = null) => BrixRootCore.ResMgr.GetAsset(name + ANIM_SUFFIX, (_, clip) =>
    {
        // OnLoadAnim runs for every arrival, so the clip is stored even if nobody waits for it or
        // another one is awaited by now.
        if (OnLoadAnim(name, clip) && waiting is { } start && _waitAni == name)
            StartClip(start);
    });

    private void ReleaseClips()
    {
        // Fetched clips are handed back one by one with their asset names. The cached names stay,
        // as they depend on the prefix and not on the object.
        foreach (var (asset, clip) in fetchedClips)
            BrixRootCore.ResMgr.ReleaseAsset(asset, clip);

        fetchedClips.Clear();
        _playingStates.Clear();
        _nblendPoint.Clear();
        (animation, _animator, _blendTrans, _waitAni) = (null, null, null, "");
    }

    /// <summary>A request to play a clip: at once, or faded in over some seconds.</summary>
    private readonly record struct ClipStart(string Name, PlayMode Mode, bool BackToStand, float Time, float? Fade);
}
