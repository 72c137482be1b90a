using BrixEngine.Implement;
using Stage;

namespace BrixEngine;

/// <summary>A thing of the game's scene that is made from a template. Here is its life: the load, the pause and the end.</summary>
public partial class Entity : SceneObjectRes, IEntity
{
    private static int mDebugCount;

    private TemplateState? asDelivered;
    private ResConfig? config;
    private float effSpeed = 1;
    private float _destoryTime = -1;
    private bool pause;
    private bool hasLeftEffectCount;

    public Entity()
    {
    }

    public Entity(string name) => Name = name;

    public string ID { get; set; } = "Entity_" + ++mDebugCount;

    /// <summary>The scene that lists the entity.</summary>
    public BrixGameScene? Scene { get; set; }

    /// <summary>Whether the object is a part of another actor's, which is neither moved to another parent nor given back.</summary>
    public bool IsVirtual { get; set; }

    /// <summary>Set when the scene ends with all its entities.</summary>
    public bool LifeOver { get; set; }

    /// <summary>Whether <see cref="Destroy"/> has begun.</summary>
    public bool IsDestroyed { get; private set; }

    public bool IsEffect { get; set; }

    public Action? OnLoadResource { get; set; }

    public AnimationCullingType AniCullingType { get; set; } = AnimationCullingType.BasedOnRenderers;

    public ClipPlayer? Animation => GetEngineComponent<ClipPlayer>();

    public bool IsAnimationPlaying => Animation is { IsPlaying: true };

    /// <summary>An entity that is loaded from the start, with an empty object and without a scene.</summary>
    public static Entity CreateEmptyEntity()
    {
        var entity = new Entity();
        entity.Hold(new SceneObject());
        return entity;
    }

    public override void OnLoadRes(string name)
    {
        base.OnLoadRes(name);
        if (!IsLoaded)
            return;

        IsDestroyed = false;
        asDelivered = IsVirtual ? null : new TemplateState(SceneObject);
        cachedBindPoints = null;
        SceneObject.SetActive(false);
        MeasureBounds();
        Parent = mParent;
        ApplyWeight();
        Visible = mVisible;
        ApplyPhysics();
        ApplyColliders(EnableCollid);
        ApplyLayer();
        for (var i = 0; i < GetComponentCount(); i++)
            (GetComponentByIndex(i) as BrixEntityComponent)?.OnLoadSceneObject();

        ArmAutoDestruction();
        SetSpeed(effSpeed);
        onLoadPost();
        SetCastShadows(mCastShadows);
        SetAniCullingType(AniCullingType);
        if (!pause)
            return;

        // The pause began before there was anything to hold.
        pause = false;
        Pause();
    }

    public override void Update()
    {
        base.Update();
        // An object that went with what it hung on has taken its timer along.
        if (_destoryTime > 0 && ResStatus == ResStatus.OK && !IsLoaded)
            Destroy();
    }

    /// <summary>Nobody holds a timed effect, so nobody would ask for it again.</summary>
    public override void OnLeaveScene()
    {
        var isLost = _destoryTime > 0 && ResStatus == ResStatus.WAIT;
        base.OnLeaveScene();
        if (isLost)
            Destroy();
    }

    public virtual void Pause() => SetPaused(true);

    public virtual void Restart() => SetPaused(false);

    public void SetSpeed(float speed)
    {
        effSpeed = speed;
        if (!IsLoaded)
            return;

        foreach (var system in SceneObject.GetAllInChildren<ParticleSystem>())
            system.PlaybackSpeed = speed;

        foreach (var mover in GetComponents<BrixEntityEffectMove>())
            mover.MaxTime /= speed;
    }

    /// <summary>Lets the entity destroy itself after some seconds, which count from its load on.</summary>
    public void AutoDestory(float time)
    {
        _destoryTime = time;
        ArmAutoDestruction();
    }

    /// <summary>Ends the entity and what is attached to it. It leaves its scene and its owner; a second call does nothing.</summary>
    public override void Destroy()
    {
        if (IsDestroyed)
            return;

        IsDestroyed = true;
        Scene?.Container.Forget(this);
        LeaveOwner();
        Parent = null;
        DestroyAttaches();
        base.Destroy();
    }

    /// <summary>Gives the object back as it came.</summary>
    public override void DestoryObject()
    {
        RestoreLooks();
        LeaveEffectCount();
        StageObject.Destroy(config);
        DropRiders();
        asDelivered?.Restore();
        (config, asDelivered, cachedBindPoints) = (null, null, null);
        base.DestoryObject();
    }

    /// <summary>Lets go of an object that belongs to somebody else.</summary>
    protected void AbandonObject()
    {
        RemoveMaterialEffects();
        (renderers, oriMats, cachedBindPoints) = (null, null, null);
        // With this status there is nothing to give back.
        ResStatus = ResStatus.NONE;
        base.DestoryObject();
    }

    protected virtual void onLoadPost()
    {
        if (!IsEffect && !IsNoRenderer)
            UpdateRenderers();

        OnLoadResource?.Invoke();
    }

    protected virtual void SetAniCullingType(AnimationCullingType type)
    {
        foreach (var player in GetEngineComponentsInChildren<ClipPlayer>(includeInactive: true) ?? [])
            player.AlwaysAnimate = type == AnimationCullingType.AlwaysAnimate;
    }

    private void SetPaused(bool paused)
    {
        if (pause == paused)
            return;

        pause = paused;
        config?.Paused = paused;
        if (!IsLoaded)
            return;

        foreach (var system in SceneObject.GetAllInChildren<ParticleSystem>())
        {
            if (paused)
                system.Pause(withChildren: false);
            else
                system.Play(withChildren: false);
        }

        foreach (var mover in GetComponents<BrixEntityEffectMove>())
        {
            if (paused)
                mover.Pause();
            else
                mover.Restart();
        }
    }

    private void ArmAutoDestruction()
    {
        if (_destoryTime <= 0 || !IsLoaded)
            return;

        if (!config)
        {
            config = SceneObject.Add<ResConfig>();
            config.OnDestroyHandler += Destroy;
        }

        (config!.AutoDestory, config.Paused, config.LifeTime, config.Enabled) = (true, pause, _destoryTime, true);
    }

    /// <summary>The scene counted the effect once, however often its object is given back.</summary>
    private void LeaveEffectCount()
    {
        if (!IsEffect || hasLeftEffectCount)
            return;

        hasLeftEffectCount = true;
        Scene?.EffectCount -= 1;
    }
}
