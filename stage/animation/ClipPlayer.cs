namespace Stage;

/// <summary>Plays clips on the objects below it: alone, faded into each other, one after the other, or in layers.</summary>
/// <remarks>Names of clips that it does not have are ignored.</remarks>
public sealed class ClipPlayer : Component
{
    private readonly List<ClipState> states = [];
    private readonly List<ClipState> byLayer = [];
    private readonly List<QueuedClip> queue = [];
    private readonly List<BoneTarget> bones = [];
    private readonly List<ValueTarget> values = [];
    private readonly List<SceneObject> animated = [];
    private readonly List<Renderer> renderers = [];
    private bool isUnsorted;
    private int wokenIn;

    /// <summary>The clips in the order in which they were added.</summary>
    public AnimationClip[] Clips
    {
        get => [.. states.Select(s => s.Clip)];
        set
        {
            states.Clear();
            // A template names clips that may not be there.
            foreach (var clip in value.OfType<AnimationClip>())
                Add(clip);
            MarkUnsorted();
        }
    }

    /// <summary>The clip that plays when none is named.</summary>
    public AnimationClip? DefaultClip { get; set; }

    /// <summary>Whether the default clip starts by itself when the object comes alive.</summary>
    public bool PlayAutomatically { get; set; } = true;

    /// <summary>Whether bones are moved even while no camera sees the object.</summary>
    public bool AlwaysAnimate { get; set; }

    /// <summary>One state for every clip, in the order of the clips.</summary>
    public IReadOnlyList<ClipState> States => states;

    public bool IsPlaying
    {
        get
        {
            foreach (var state in states)
                if (state.Enabled)
                    return true;
            return false;
        }
    }

    /// <summary>The state of a clip; null when there is none of that name.</summary>
    public ClipState? this[string name]
    {
        get
        {
            foreach (var state in states)
                if (state.Name == name)
                    return state;
            return null;
        }
    }

    /// <summary>Adds a clip, under another name if one is given. It replaces a clip of the same name.</summary>
    public void Add(AnimationClip clip, string? name = null)
    {
        var state = new ClipState(this, clip, name ?? clip.Name);
        var at = states.FindIndex(s => s.Name == state.Name);
        if (at < 0)
            states.Add(state);
        else
            states[at] = state;
        MarkUnsorted();
    }

    public bool IsPlayingClip(string name) => this[name] is { Enabled: true };

    /// <summary>Plays a clip at once. One that is playing already goes on where it is.</summary>
    public bool Play(string? name = null, PlayMode mode = PlayMode.StopSameLayer)
    {
        if (Find(name) is not { } state)
            return false;
        DropQueue(state, mode);
        Start(state, 0, mode);
        return true;
    }

    /// <summary>Fades a clip in and the others out.</summary>
    public bool CrossFade(string name, float seconds = 0.3f, PlayMode mode = PlayMode.StopSameLayer)
    {
        if (Find(name) is not { } state)
            return false;
        DropQueue(state, mode);
        Start(state, seconds, mode);
        return true;
    }

    /// <summary>Plays a clip after those that play and wait now.</summary>
    public bool PlayQueued(string name, QueueMode when = QueueMode.CompleteOthers, PlayMode mode = PlayMode.StopSameLayer) =>
        CrossFadeQueued(name, 0, when, mode);

    /// <summary>Fades a clip in while the last one before it runs out.</summary>
    public bool CrossFadeQueued(string name, float seconds = 0.3f, QueueMode when = QueueMode.CompleteOthers, PlayMode mode = PlayMode.StopSameLayer)
    {
        if (Find(name) is not { } state)
            return false;
        if (when == QueueMode.PlayNow)
            Start(state, seconds, mode);
        else
            queue.Add(new QueuedClip(state, seconds, mode));
        return true;
    }

    /// <summary>Stops all clips and forgets the queue. The bones stay as they are.</summary>
    public void Stop()
    {
        queue.Clear();
        foreach (var state in states)
            state.Stop();
    }

    public void Stop(string name) => this[name]?.Stop();

    /// <summary>Writes the present pose to the bones now, without waiting for the frame's animation.</summary>
    public void Sample()
    {
        if (isUnsorted)
            SortLayers();
        var isLayerOpen = false;
        for (var i = 0; i < byLayer.Count; i++)
        {
            if (byLayer[i] is { Enabled: true, IsAdditive: false } state)
            {
                state.Add();
                isLayerOpen = true;
            }
            if (isLayerOpen && (i == byLayer.Count - 1 || byLayer[i + 1].Layer != byLayer[i].Layer))
            {
                EndLayer();
                isLayerOpen = false;
            }
        }
        Write();
    }

    protected internal override void OnCreate()
    {
        if (DefaultClip && this[DefaultClip!.Name] is null)
            Add(DefaultClip);
    }

    protected internal override void OnEnable()
    {
        if (PlayAutomatically && DefaultClip && !IsPlaying)
            Play();
    }

    internal override void Activated()
    {
        Animations.Add(this);
        renderers.Clear();
        wokenIn = Time.FrameCount;
    }

    internal override void Deactivated() => Animations.Remove(this);

    internal void MarkUnsorted() => isUnsorted = true;

    /// <summary>One frame: moves the clips on, starts what waits, writes the pose.</summary>
    internal void Animate(float delta)
    {
        var (isPlaying, isAnyOver) = (false, false);
        foreach (var state in states)
        {
            if (!state.Enabled)
                continue;
            state.Advance(delta);
            isPlaying = true;
            isAnyOver |= state.IsOver;
        }
        if (queue.Count > 0)
            StartQueued();
        else if (!isPlaying)
            return;
        // The last pose of a clip stays, so it must be written whether somebody looks or not.
        if (!AlwaysAnimate && !isAnyOver && !IsSeen())
            return;

        Sample();
        foreach (var state in states)
            if (state.IsOver)
                state.Stop();
        for (var i = 0; i < animated.Count; i++)
            Tell(animated[i]);
    }

    internal BoneTarget? FindBone(string path)
    {
        if ((path.Length == 0 ? SceneObject : SceneObject.Child(path)) is not { } target)
            return null;
        foreach (var bone in bones)
            if (bone.Bone == target.Transform)
                return bone;
        bones.Add(new BoneTarget(target.Transform));
        if (!animated.Contains(target))
            animated.Add(target);
        return bones[^1];
    }

    internal ValueTarget? FindValue(ValueTrack track)
    {
        if ((track.Path.Length == 0 ? SceneObject : SceneObject.Child(track.Path)) is not { } target
            || ComponentTypes.Find(track.Component) is not { } type || target.Get(type) is not { } component
            || NumberMember.Find(component.GetType(), track.Member) is not { } member)
            return null;
        foreach (var value in values)
            if (value.Component == component && value.Member == member)
                return value;
        values.Add(new ValueTarget(component, member));
        if (!animated.Contains(target))
            animated.Add(target);
        return values[^1];
    }

    /// <summary>Whether a camera saw anything of the object in the last picture. What shows nothing, or has no camera, is always moved.</summary>
    private bool IsSeen()
    {
        if (renderers.Count == 0)
            SceneObject.GetAllInChildren(renderers);
        // No camera can have seen what has just woken, and its first picture shall show the clip already.
        if (renderers.Count == 0 || Camera.All.Count == 0 || Time.FrameCount <= wokenIn + 1)
            return true;
        foreach (var renderer in renderers)
        {
            if (renderer.IsVisible)
                return true;
            if (renderer.IsDestroyed)
            {
                renderers.Clear();
                return true;
            }
        }
        return false;
    }

    private static void Tell(SceneObject target)
    {
        var components = target.Components;
        for (var i = 0; i < components.Count; i++)
            components[i].OnAnimated();
    }

    private ClipState? Find(string? name) => this[name ?? DefaultClip?.Name ?? ""];

    /// <summary>What is asked for now counts more than what was to follow the clips that it stops.</summary>
    private void DropQueue(ClipState state, PlayMode mode)
    {
        for (var i = queue.Count - 1; i >= 0; i--)
            if (mode == PlayMode.StopAll || queue[i].State.Layer == state.Layer)
                queue.RemoveAt(i);
    }

    private void Start(ClipState state, float seconds, PlayMode mode)
    {
        foreach (var other in states)
        {
            if (other == state || !other.Enabled || (mode == PlayMode.StopSameLayer && other.Layer != state.Layer))
                continue;
            if (seconds > 0)
                other.FadeTo(0, seconds);
            else
                other.Stop();
        }
        if (state.IsOver)
            state.Stop();
        state.FadeTo(1, seconds);
    }

    /// <summary>Starts the next waiting clip when those before it are over, or will be by the time that it has faded in.</summary>
    private void StartQueued()
    {
        var next = queue[0];
        foreach (var state in states)
        {
            if (!state.Enabled || state.IsOver || state.IsFadingOut || (next.Mode == PlayMode.StopSameLayer && state.Layer != next.State.Layer))
                continue;
            // A clip that follows itself has nothing to fade into.
            if (state == next.State || state.Left > next.Fade)
                return;
        }
        queue.RemoveAt(0);
        Start(next.State, next.Fade, next.Mode);
    }

    private void EndLayer()
    {
        foreach (var bone in bones)
            bone.EndLayer();
        foreach (var value in values)
            value.EndLayer();
    }

    private void Write()
    {
        foreach (var bone in bones)
            if (bone.Bone)
                bone.Write();
        foreach (var value in values)
            if (value.Component)
                value.Write();
        foreach (var state in byLayer)
            if (state is { Enabled: true, IsAdditive: true })
                state.WriteAdditive();
        foreach (var bone in bones)
            bone.Clear();
        foreach (var value in values)
            value.Clear();
    }

    private void SortLayers()
    {
        isUnsorted = false;
        byLayer.Clear();
        foreach (var state in states)
        {
            var at = byLayer.Count;
            while (at > 0 && byLayer[at - 1].Layer < state.Layer)
                at--;
            byLayer.Insert(at, state);
        }
    }

    private readonly record struct QueuedClip(ClipState State, float Fade, PlayMode Mode);
}
