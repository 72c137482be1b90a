namespace Stage;

/// <summary>How a <see cref="ClipPlayer"/> plays one of its clips.</summary>
public sealed class ClipState
{
    private readonly ClipPlayer player;
    private readonly List<(Transform Bone, bool WithDescendants)> mixing = [];
    private BoneTarget?[] bones = [];
    private ValueTarget?[] values = [];
    private bool[]? plays;
    private bool isBound, enabled;
    private float fade, fadeTarget = 1, fadeSpeed;

    internal ClipState(ClipPlayer player, AnimationClip clip, string name) =>
        (this.player, Clip, Name, Wrap) = (player, clip, name, clip.Wrap);

    public AnimationClip Clip { get; }

    public string Name { get; }

    /// <summary>In seconds.</summary>
    public float Length => Clip.Length;

    /// <summary>The place within the clip in seconds.</summary>
    public float Time { get; set; }

    public float Speed { get; set; } = 1;

    /// <summary>The share beside other clips of the layer when it is fully faded in.</summary>
    public float Weight { get; set; } = 1;

    /// <summary>Clips on a higher layer go first; lower ones get what those leave.</summary>
    public int Layer
    {
        get;
        set
        {
            field = value;
            player.MarkUnsorted();
        }
    }

    public WrapMode Wrap { get; set; }

    /// <summary>Whether the clip's changes come on top of what the other clips make, instead of in their place.</summary>
    public bool IsAdditive { get; set; }

    /// <summary>Whether the clip plays.</summary>
    public bool Enabled => enabled;

    /// <summary>Whether the clip is on its way out because another one was faded in.</summary>
    internal bool IsFadingOut => enabled && fadeTarget == 0;

    /// <summary>Whether the clip came to its end in this frame; it stops after the pose is written.</summary>
    internal bool IsOver { get; private set; }

    /// <summary>Seconds until the clip ends by itself.</summary>
    internal float Left => Wrap != WrapMode.Once || Speed == 0 ? float.PositiveInfinity : (Speed > 0 ? Length - Time : Time) / MathF.Abs(Speed);

    private float Share => Weight * fade;

    /// <summary>Restricts the clip to a bone, with or without what hangs on it; several add up.</summary>
    public void AddMixing(Transform bone, bool withDescendants = true)
    {
        RemoveMixing(bone);
        mixing.Add((bone, withDescendants));
        FindMixing();
    }

    /// <summary>Takes a bone back; with the last one the clip moves all its bones again.</summary>
    public void RemoveMixing(Transform bone)
    {
        for (var i = mixing.Count - 1; i >= 0; i--)
            if (mixing[i].Bone == bone)
                mixing.RemoveAt(i);
        FindMixing();
    }

    internal void FadeTo(float target, float seconds)
    {
        if (!enabled)
            (enabled, fade) = (true, 0);
        fadeTarget = target;
        if (seconds > 0)
            fadeSpeed = 1 / seconds;
        else
            fade = target;
    }

    internal void Stop()
    {
        enabled = IsOver = false;
        Time = 0;
    }

    internal void Advance(float delta)
    {
        if (fade != fadeTarget)
        {
            var step = fadeSpeed * delta;
            fade = fade < fadeTarget ? MathF.Min(fadeTarget, fade + step) : MathF.Max(fadeTarget, fade - step);
        }
        // Also one that was replaced in the frame in which it began: it has never had any weight.
        if (fade == 0 && fadeTarget == 0)
        {
            Stop();
            return;
        }
        Time += delta * Speed;
        // While it is faded out it holds its last pose.
        IsOver = Left <= 0 && !IsFadingOut;
        // A long game must not cost a looping clip its precision.
        Time = Wrap == WrapMode.PingPong ? Clips.Wrap(Time, Length * 2, WrapMode.Loop) : Clips.Wrap(Time, Length, Wrap);
    }

    internal void Add()
    {
        if (!isBound)
            Bind();
        var time = Clips.Wrap(Time, Length, Wrap);
        for (var i = 0; i < bones.Length; i++)
            if (bones[i] is { } bone && (plays is null || plays[i]))
                bone.Add(Clip.Bones[i], time, Share);
        for (var i = 0; i < values.Length; i++)
            values[i]?.Add(Clip.Values[i].Curve.Evaluate(time), Share);
    }

    internal void WriteAdditive()
    {
        if (!isBound)
            Bind();
        var time = Clips.Wrap(Time, Length, Wrap);
        for (var i = 0; i < bones.Length; i++)
            if (bones[i] is { } bone && (plays is null || plays[i]) && bone.Bone)
                bone.WriteAdditive(Clip.Bones[i], time, Share);
        for (var i = 0; i < values.Length; i++)
        {
            var curve = Clip.Values[i].Curve;
            if (values[i] is { } value && value.Component)
                value.WriteAdditive((curve.Evaluate(time) - curve.Evaluate(0)) * Share);
        }
    }

    private void Bind()
    {
        isBound = true;
        bones = new BoneTarget?[Clip.Bones.Length];
        for (var i = 0; i < bones.Length; i++)
            bones[i] = player.FindBone(Clip.Bones[i].Path);
        values = new ValueTarget?[Clip.Values.Length];
        for (var i = 0; i < values.Length; i++)
            values[i] = player.FindValue(Clip.Values[i]);
        FindMixing();
    }

    private void FindMixing()
    {
        plays = mixing.Count == 0 ? null : new bool[bones.Length];
        for (var i = 0; i < bones.Length; i++)
            if (plays is not null && bones[i] is { } bone)
                plays[i] = IsMixed(bone.Bone);
    }

    private bool IsMixed(Transform bone)
    {
        foreach (var (root, withDescendants) in mixing)
        {
            if (root == bone)
                return true;
            for (var at = bone.Parent; withDescendants && at is not null; at = at.Parent)
                if (at == root)
                    return true;
        }
        return false;
    }
}
