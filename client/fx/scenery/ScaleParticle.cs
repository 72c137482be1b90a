using Stage;

namespace BrixGame;

/// <summary>Makes all particles of an effect larger or smaller, and may give it a sorting order. Every change starts the effect anew.</summary>
[ForScripts]
public sealed class ScaleParticle : Behaviour
{
    public float mSize = 3;

    private float mOldSize = 1;
    private ScaleInfo[]? mScaleInfoArray;
    private bool mDirty = true;
    private int renderqueue = -1, oldRenderqueue = -1;

    [NoTemplate]
    public float Scale { get => mSize; set => mSize = value; }

    /// <summary>The sorting order of the systems; below 0 they keep their own.</summary>
    public int RenderQueue { get => renderqueue; set => renderqueue = value; }

    /// <summary>Whether the next frame applies the values, changed or not.</summary>
    [NoTemplate]
    public bool Dirty { get => mDirty; set => mDirty = value; }

    protected override void OnStart()
    {
        var systems = SceneObject.GetAllInChildren<ParticleSystem>(includeInactive: true);
        if (systems.Count == 0)
            return;

        mScaleInfoArray = [.. systems.Select(static system => new ScaleInfo(system, system.StartSize))];
        SetSacle();
    }

    protected override void OnUpdate()
    {
        if (mOldSize != mSize || oldRenderqueue != renderqueue)
            (mDirty, mOldSize, oldRenderqueue) = (true, mSize, renderqueue);

        if (!mDirty)
            return;

        mDirty = false;
        SetSacle();
    }

    protected override void OnDisable()
    {
        foreach (var (ps, size) in mScaleInfoArray ?? [])
        {
            if (ps)
                ps.StartSize = size;
        }
    }

    private void SetSacle()
    {
        if (mScaleInfoArray is null)
            return;

        foreach (var (ps, size) in mScaleInfoArray)
        {
            if (!ps)
                continue;

            if (renderqueue >= 0)
                ps.SortingOrder = renderqueue;

            ps.Clear();
            ps.StartSize = mSize * size;
            ps.Play();
        }

        mOldSize = mSize;
    }

    /// <summary>A system, and the start size that it was made with.</summary>
    private readonly record struct ScaleInfo(ParticleSystem ps, float mOriginalScale);
}
