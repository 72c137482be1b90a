using BrixEngine;
using Stage;

namespace BrixGame;

/// <summary>Shows sprites one after the other, again and again. They are loaded by name when the animation is wanted.</summary>
public sealed class AnimationImage : Behaviour
{
    /// <summary>Where the sprites belong that are still to come.</summary>
    private readonly Dictionary<string, List<int>> spriteMapping = [];

    private readonly List<(string Name, StageObject Sprite)> loaded = [];
    private float tpf;
    private float accumulatedTime;
    private int idx;
    private bool mIsPlay = true;
    private SpriteRenderer? spriteRenderer;
    private double LastCallTime = -1;

    /// <summary>Ticks a second.</summary>
    public int FPS { get; set; } = 25;

    /// <summary>How many ticks each sprite stays; at least one.</summary>
    public int[] FramDelay { get; set; } = [];

    public string[] AnimationNames { get; set; } = [];

    [NoTemplate]
    public Sprite?[] Sprites { get; set; } = [];

    public bool ResourceLoadEnd { get; private set; }

    /// <summary>Whether a preview plays, which <see cref="EditorUpdate"/> moves on.</summary>
    public bool isInEditorRun { get; private set; }

    /// <summary>Whether it starts by itself once all sprites are there.</summary>
    public bool LoadEndIsPlay { get; set; }

    [NoTemplate]
    public bool IsPlay
    {
        get => mIsPlay;
        set
        {
            Enabled = value;
            if (value)
                Reset();
            mIsPlay = value;
        }
    }

    [ForScripts]
    public void PlayStart() => (LoadEndIsPlay, IsPlay) = (true, true);

    [ForScripts]
    public void PlayStop() => IsPlay = false;

    /// <summary>Asks for the sprites that are missing.</summary>
    public void LoadAllResource()
    {
        if (AnimationNames.Length == 0)
            return;

        if (Sprites.Length != AnimationNames.Length)
            Sprites = new Sprite?[AnimationNames.Length];
        // What is still on its way may have been asked for by other names.
        spriteMapping.Clear();
        for (var i = 0; i < Sprites.Length; i++)
        {
            if (Sprites[i] || AnimationNames[i].Length == 0)
                continue;
            if (!spriteMapping.TryGetValue(AnimationNames[i], out var places))
                spriteMapping[AnimationNames[i]] = places = [];
            places.Add(i);
        }

        foreach (var name in spriteMapping.Keys.ToList())
            BrixGUITools.GetAssetAction?.Invoke(name, OnGetAnimSprite, LoadPriority.Prior);
        if (spriteMapping.Count == 0)
            EndLoading();
    }

    /// <summary>Begins with the first sprite again.</summary>
    public void Reset()
    {
        if (!ResourceLoadEnd)
            return;

        (idx, accumulatedTime, mIsPlay) = (0, 0, true);
        spriteRenderer ??= Get<SpriteRenderer>();
        if (spriteRenderer is { Sprite: null } && Sprites.Length > 0)
            spriteRenderer.Sprite = Sprites[0];
    }

    /// <summary>Makes these sprites the animation, two ticks each, under their own names.</summary>
    public void ApplaySprite(Sprite[]? sprites)
    {
        if (sprites is null)
        {
            ApplayData();
            return;
        }

        // What was loaded stays until the next ApplayData: these may be the very sprites.
        spriteMapping.Clear();
        idx = 0;
        Sprites = [.. sprites];
        FramDelay = [.. sprites.Select(static _ => 2)];
        AnimationNames = [.. sprites.Select(static sprite => sprite.Name.EndsWith(".png", StringComparison.Ordinal) ? sprite.Name : sprite.Name + ".png")];
    }

    /// <summary>Lets go of the sprites; they are loaded by their names again.</summary>
    public void ApplayData()
    {
        foreach (var (name, sprite) in loaded)
            BrixGUITools.ReleaseAssetAction?.Invoke(name, sprite);
        loaded.Clear();
        spriteMapping.Clear();
        (Sprites, ResourceLoadEnd) = ([], false);
    }

    /// <summary>Starts a preview with the sprites that are there.</summary>
    public void EditorRun()
    {
        (isInEditorRun, ResourceLoadEnd, tpf) = (true, true, 1f / FPS);
        IsPlay = true;
        LastCallTime = Time.UnscaledNow;
    }

    public void EditorUpdate()
    {
        UpdateFun((float)(Time.UnscaledNow - LastCallTime));
        LastCallTime = Time.UnscaledNow;
    }

    public void EditorStop() => isInEditorRun = false;

    protected override void OnCreate() => spriteRenderer = Get<SpriteRenderer>();

    protected override void OnEnable()
    {
        tpf = 1f / FPS;
        Reset();
    }

    protected override void OnUpdate()
    {
        if (!isInEditorRun)
            UpdateFun(Time.Delta);
    }

    protected override void OnDestroy() => ApplayData();

    /// <summary>An object that was never active is not told of its end, but may have loaded all the same.</summary>
    protected override void Free() => ApplayData();

    /// <summary>Shows what is due after that many seconds more.</summary>
    internal void UpdateFun(float seconds)
    {
        if (!ResourceLoadEnd || !IsPlay || Sprites.Length == 0)
            return;

        accumulatedTime += seconds;
        while (accumulatedTime >= Duration(idx))
        {
            accumulatedTime -= Duration(idx);
            idx = (idx + 1) % Sprites.Length;
            spriteRenderer?.Sprite = Sprites[idx];
        }
    }

    private float Duration(int sprite) => tpf * Math.Max(1, sprite < FramDelay.Length ? FramDelay[sprite] : 1);

    private void OnGetAnimSprite(string name, StageObject? thing)
    {
        if (IsDestroyed || !spriteMapping.Remove(name, out var places))
        {
            BrixGUITools.ReleaseAssetAction?.Invoke(name, thing);
            return;
        }

        foreach (var place in places)
            Sprites[place] = thing as Sprite;
        if (thing is not null)
            loaded.Add((name, thing));
        if (spriteMapping.Count == 0)
            EndLoading();
    }

    private void EndLoading()
    {
        ResourceLoadEnd = true;
        IsPlay = LoadEndIsPlay;
    }
}
