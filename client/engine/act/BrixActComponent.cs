using System.Numerics;
using Stage;

namespace BrixEngine.Implement;

/// <summary>One step of an act. It triggers once when the act's clock reaches its time, may run for a while, and ends with the act at the latest.</summary>
/// <remarks>Its public properties are its keys in an act file.</remarks>
public abstract class BrixActComponent : BrixBaseComponent
{
    /// <summary>Whether steps that are only for editing trigger too.</summary>
    public static bool IsEditorMode;

    /// <summary>Whether the act's filter leaves the step out of this playing.</summary>
    public bool IsIgored;

    private bool isStarted;

    /// <summary>In seconds of act time.</summary>
    [DisplayName("Trigger time")]
    public float TriggerTime { get; set; }

    /// <summary>The act's clock, as last told.</summary>
    public float LocalTime { get; set; }

    public BrixEntityAct EntityAct { get; set; } = null!;

    [DisplayName("Only while editing")]
    public bool EditorOnly { get; set; }

    /// <summary>Who acts.</summary>
    public Entity Entity => EntityAct.Entity!;

    public abstract ActType ActType { get; }

    /// <summary>Whether the step has triggered in this playing and has not ended yet.</summary>
    protected internal bool hasTriggered { get; private set; }

    protected BrixGameScene Scene => Entity.World;

    protected bool IsHero => Scene.Hero == Entity;

    public override void Start()
    {
        Enable = hasTriggered = IsIgored = LifeOver = false;
        isStarted = true;
    }

    /// <summary>Triggers the step if its time has come. What goes wrong in it is logged, and the act goes on.</summary>
    public void CheckTrigger()
    {
        if (IsIgored || LifeOver || (EditorOnly && !IsEditorMode) || TriggerTime > LocalTime || hasTriggered)
            return;

        Enable = hasTriggered = true;
        Guarded(static step => step.OnTrigger());
    }

    /// <summary>Ends the step. However often it is asked to, it takes back its changes once for each playing.</summary>
    public override void OnDestroy()
    {
        Enable = false;
        if (isStarted)
        {
            isStarted = false;
            Guarded(static step => step.OnEnd());
        }

        LocalTime = 0;
        hasTriggered = false;
    }

    public virtual void Pause()
    {
    }

    public virtual void Restart()
    {
    }

    /// <summary>Begins to load what the step will need.</summary>
    public virtual void PreLoad()
    {
    }

    /// <summary>Adds the names of the assets that are worth loading ahead.</summary>
    public virtual void GetResAsset(HashSet<string> assets)
    {
    }

    /// <summary>Adds the names of all assets that the step asks for, ahead or at its trigger.</summary>
    public virtual void GetNamedAssets(HashSet<string> assets) => GetResAsset(assets);

    /// <summary>Adds the names of the bundles that hold the step's assets.</summary>
    public void GetRes(HashSet<string> bundles)
    {
        var assets = new HashSet<string>();
        GetResAsset(assets);
        foreach (var asset in assets)
        {
            if (BrixRootCore.ResMgr.GetBundleName(asset) is { Length: > 0 } bundle)
                bundles.Add(bundle);
            else
                Logger.GetFile(LogFile.Res).LogWarning(asset + " not find bundlename");
        }
    }

    /// <summary>Why the step cannot be played with the values that its file gave it; none when it can.</summary>
    public virtual string? FindFault() => null;

    protected static void AddName(HashSet<string> assets, string? name)
    {
        if (!string.IsNullOrEmpty(name))
            assets.Add(name);
    }

    /// <summary>Why a shake's spring would swing ever wider; none when it comes to rest.</summary>
    protected static string? FindSpringFault(float spring, float attenuation, float stiffest) =>
        spring < 0 || spring > stiffest || attenuation < 0 ? $"a spring of {spring} with an attenuation of {attenuation} never comes to rest" : null;

    /// <summary>Loads a template and gives it straight back, so that one waits in its pool.</summary>
    protected static void WarmUp(string? name, LoadPriority priority)
    {
        if (!string.IsNullOrEmpty(name))
            BrixRootCore.ResMgr.GetAsset(name, static (name, asset) => BrixRootCore.ResMgr.ReleaseAsset(name, asset), priority);
    }

    /// <summary>Loads the bundles of the step's assets when nothing more urgent waits.</summary>
    protected void PreloadBundles()
    {
        var assets = new HashSet<string>();
        GetResAsset(assets);
        foreach (var asset in assets)
            BrixRootCore.ResMgr.PreloadBundle(asset, null, LoadPriority.PostLoad);
    }

    protected virtual void OnTrigger()
    {
    }

    /// <summary>Takes back what the step has made or changed; also called for a step that never triggered.</summary>
    protected virtual void OnEnd()
    {
    }

    /// <summary>Logs why the step leaves something out.</summary>
    protected void Complain(string reason) => Log.Warn($"{EntityAct.ActName}: {GetType().Name}: {reason}");

    /// <summary>The bind point; the log tells when a loaded entity has none of that name.</summary>
    protected Transform? FindBindPoint(Entity? owner, string name)
    {
        var found = owner?.GetBindPoint(name);
        if (found is null && owner is { IsLoaded: true })
            Complain($"{owner.Name} has no bind point \"{name}\"");

        return found;
    }

    protected Vector3 OnGround(Vector3 place) => place with { Y = Scene.GetHeight(place.X, place.Z, place.Y) };

    /// <summary>Raises an event for the scripts.</summary>
    protected void Tell(string? name, string? parameter) => EngineDelegate.OnActEvent?.Invoke(Entity, name ?? "", parameter ?? "");

    private void Guarded(Action<BrixActComponent> work)
    {
        try
        {
            work(this);
        }
        catch (Exception e)
        {
            Log.Error($"{EntityAct.ActName}: {GetType().Name}: {e}");
        }
    }
}
