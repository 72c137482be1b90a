using Stage;

namespace BrixEngine;

/// <summary>On a template: how long its instances live, whether it may go when a scene is left, and whose material its particles borrow.</summary>
public class ResConfig : Behaviour
{
    /// <summary>How templates get the assets that they name.</summary>
    public static Action<string, Action<string, StageObject?>, LoadPriority>? GotAssetAction;

    /// <summary>Whether <see cref="LifeTime"/> runs down.</summary>
    public bool AutoDestory;

    /// <summary>Whether the template may be taken out of memory when a scene is left.</summary>
    public bool ReleaseOnLevelLoaded = true;

    /// <summary>Seconds of game time that are left.</summary>
    public float LifeTime = 2;

    public bool Paused;

    /// <summary>Called when the life time has run out.</summary>
    [NoTemplate]
    public Action? OnDestroyHandler;

    /// <summary>A template whose material the particle system beside this takes. The object stays hidden until it has come.</summary>
    public string ParticleMaterialName = "";

    private bool destoryed;

    protected override void OnCreate()
    {
        if (ParticleMaterialName.Length == 0)
            return;

        SceneObject.SetActive(false);
        // An entity switches its object on as soon as it is loaded: without a material nothing is seen.
        Get<ParticleSystem>()?.SharedMaterial = null;
        GotAssetAction?.Invoke(ParticleMaterialName, OnGotMaterial, LoadPriority.Default);
    }

    protected override void OnStart()
    {
        if (LifeTime < 0)
            Enabled = false;
    }

    protected override void OnUpdate()
    {
        if (!AutoDestory)
            Enabled = false;
        else if (!Paused)
            LifeTime -= Time.Delta;

        if (LifeTime >= 0)
            return;

        Enabled = false;
        OnDestroyHandler?.Invoke();
    }

    protected override void OnDestroy() => destoryed = true;

    private void OnGotMaterial(string name, StageObject? asset)
    {
        if (!destoryed && SceneObject && asset is SceneObject { IsDestroyed: false } lender)
        {
            Get<ParticleSystem>()?.SharedMaterial = lender.Get<Renderer>()?.SharedMaterial;
            SceneObject.SetActive(true);
        }

        BrixRootCore.ResMgr.ReleaseAsset(name, asset);
        Destroy(this);
    }
}
