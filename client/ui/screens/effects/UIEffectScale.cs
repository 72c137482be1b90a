using Stage;

namespace BrixGame;

/// <summary>Fits the particles below its object into a screen: their size, their sorting order and their clock.</summary>
/// <remarks>Effects are pooled: destroying the component leaves the effect as it found it.</remarks>
public class UIEffectScale : Behaviour
{
    private readonly List<(Renderer Renderer, int Order)> originalOrders = [];
    private readonly List<ParticleUnscaledTime> unscaled = [];
    private ScaleInfo[]? mScaleInfoArray;
    private ParticleSystem? rootInRealTime;
    private float mOldSize = 1;
    private int oldRenderqueue = -1;
    private bool IsSetSize = true, IsSetRender = true;

    /// <summary>Multiplies the sizes of the particles, from the next frame on.</summary>
    public float Scale { get; set; } = 1;

    /// <summary>The sorting order of particles and trails, from the next frame on; -1 leaves them as they are.</summary>
    public int RenderQueue { get; set; } = -1;

    /// <summary>Has size and order applied again.</summary>
    [NoTemplate]
    public bool Dirty { set => IsSetSize = IsSetRender = value; }

    /// <summary>Applies what has changed. A new size starts the effect anew.</summary>
    public void SetSacle()
    {
        if (IsDestroyed || mScaleInfoArray is null)
            return;
        if (IsSetRender && RenderQueue >= 0)
        {
            foreach (var (renderer, _) in originalOrders)
                renderer.SortingOrder = RenderQueue;
        }

        IsSetRender = false;
        if (!IsSetSize)
            return;
        IsSetSize = false;
        Resize(Scale);
        ReStart();
    }

    public void ReStart()
    {
        foreach (var (ps, _) in mScaleInfoArray ?? [])
        {
            if (!ps)
                continue;
            ps.Clear();
            ps.Play();
        }

        foreach (var clock in unscaled)
            clock.ReStrart();
    }

    /// <summary>Lets the effect run in real time.</summary>
    public void UnTimeScale()
    {
        foreach (var child in Transform)
        {
            if (child.Get<ParticleSystem>() && !child.Get<ParticleUnscaledTime>())
                unscaled.Add(child.SceneObject.Add<ParticleUnscaledTime>());
        }

        // That component would move the children on a second time.
        if (Get<ParticleSystem>() is { UsesRealTime: false } own)
            (rootInRealTime, own.UsesRealTime) = (own, true);
    }

    protected override void OnStart()
    {
        var systems = SceneObject.GetAllInChildren<ParticleSystem>(includeInactive: true);
        if (systems.Count == 0)
            return;
        mScaleInfoArray = [.. systems.Select(static ps => new ScaleInfo(ps, ps.StartSize))];
        var mTrailRenderer = SceneObject.GetAllInChildren<TrailRenderer>(includeInactive: true);
        originalOrders.AddRange(systems.Concat<Renderer>(mTrailRenderer).Select(static renderer => (renderer, renderer.SortingOrder)));
        (mOldSize, oldRenderqueue) = (Scale, RenderQueue);
        SetSacle();
    }

    protected override void OnEnable() => Dirty = true;

    protected override void OnUpdate()
    {
        IsSetSize |= Scale != mOldSize;
        IsSetRender |= RenderQueue != oldRenderqueue;
        (mOldSize, oldRenderqueue) = (Scale, RenderQueue);
        SetSacle();
    }

    protected override void OnDisable() => Resize(1);

    protected override void OnDestroy()
    {
        foreach (var (renderer, order) in originalOrders)
            renderer.SortingOrder = order;
        unscaled.ForEach(Destroy);
        rootInRealTime?.UsesRealTime = false;
    }

    private void Resize(float factor)
    {
        foreach (var (ps, mOriginalScale) in mScaleInfoArray ?? [])
            ps.StartSize = mOriginalScale * factor;
    }

    private readonly record struct ScaleInfo(ParticleSystem ps, float mOriginalScale);
}
