using Stage;

namespace BrixEngine.Implement;

/// <summary>
/// An asset that the cache holds. Templates are handed out as instances, of which some that were given back are kept
/// for the next user; everything else is handed out itself.
/// </summary>
public sealed class BrixAsset(StageObject? asset, string name, string bundleName)
{
    /// <summary>What has this in its name holds baked light, of which there are no copies.</summary>
    private const string LightMap = ".exr";

    private const int PoolSize = 30;
    private const int OptimalCacheSize = 5;

    private readonly MemoryPool<SceneObject> pool = new(PoolSize);
    private readonly HashSet<SceneObject> instances = [];
    private int lent;
    private bool isShared;

    public StageObject? Asset
    {
        get;
        set => (field, isShared) = (value, false);
    } = asset;

    public string Name => name;

    public string BundleName => bundleName;

    /// <summary>How many were handed out and not given back. Instances that their users destroyed do not count.</summary>
    public int Reference
    {
        get
        {
            ForgetDestroyed();
            return lent + instances.Count;
        }
    }

    /// <summary>Of the request that loaded it; more urgent ones get their instances first.</summary>
    public LoadPriority Priority { get; set; }

    public bool HasNoReference => Reference == 0;

    public int PoolCount => pool.Count;

    public bool AssetValid => Asset;

    /// <summary>Whether all users get one object, which is not among what its bundle unloads.</summary>
    internal bool IsShared => isShared;

    /// <summary>Whether users get instances of their own.</summary>
    public bool NeedInstance => !isShared && Asset is Template or SceneObject && !name.Contains(LightMap);

    /// <summary>Whether the next user can be served without making a new instance.</summary>
    public bool IsAtHand => !NeedInstance || pool.Count > 0;

    /// <summary>Whether the template's settings keep it when a scene is left.</summary>
    private bool StaysLoaded => Asset switch
    {
        Template template => template.ValueOf<ResConfig>(nameof(ResConfig.ReleaseOnLevelLoaded)) is false,
        SceneObject original => original.GetInChildren<ResConfig>(includeInactive: true) is { ReleaseOnLevelLoaded: false },
        _ => false,
    };

    /// <summary>Hands one out; none when the asset has gone.</summary>
    /// <param name="isNew">Whether an instance had to be made.</param>
    public StageObject? GetAsset(out bool isNew)
    {
        isNew = false;
        if (!AssetValid)
            return null;

        SceneObject? instance = null;
        // What was idle in a scene that is gone may have gone with it.
        while (!instance && pool.Count > 0)
            instance = pool.Alloc();

        if (instance)
        {
            instance!.SetActive(true);
        }
        else if (NeedInstance)
        {
            instance = InstanceAsset();
            isNew = NeedInstance;
        }

        if (!NeedInstance)
        {
            lent++;
            return Asset;
        }

        if (isNew)
            ForgetDestroyed();
        instances.Add(instance!);
        return instance;
    }

    /// <summary>Takes back what was handed out. Instances wait in the pool; what does not fit there is destroyed.</summary>
    public void ReleaseAssetReference(StageObject? thing)
    {
        if (!thing)
            return;

        if (!NeedInstance)
        {
            lent = Math.Max(0, lent - 1);
            return;
        }

        if (thing is not SceneObject instance)
            return;

        if (!instances.Remove(instance) || !pool.Free(instance))
        {
            StageObject.Destroy(instance);
            return;
        }

        instance.SetActive(false);
        instance.Transform.SetParent(null, keepWorld: false);
    }

    /// <summary>Whether it may go because nobody uses it; or, when a scene is left, because all who use it go with the scene.</summary>
    public bool CanRelease(bool onLevel)
    {
        if (!AssetValid)
            return true;

        // Who shares an object may outlive the scene.
        if (isShared)
            onLevel = false;

        if (Asset is Font || (onLevel && StaysLoaded))
            return false;

        return HasNoReference || (onLevel && !instances.Any(static instance => instance.Scene == Scenes.Persistent));
    }

    /// <summary>Destroys spare instances: all, or those beyond a handful.</summary>
    public void ReleaseRedudantAsset(bool releaseAll)
    {
        while (pool.Count > (releaseAll ? 0 : OptimalCacheSize))
            StageObject.Destroy(pool.Alloc());
    }

    /// <summary>Destroys the spare instances and, if asked to, the asset itself.</summary>
    public void ReleaseAsset(bool withAsset)
    {
        ReleaseRedudantAsset(releaseAll: true);
        if (!withAsset)
            return;

        Assets.Unload(Asset);
        Asset = null;
    }

    /// <summary>Users may destroy their instances in place of giving them back.</summary>
    private void ForgetDestroyed() => instances.RemoveWhere(static instance => !instance);

    private SceneObject InstanceAsset()
    {
        if (Asset is SceneObject original && EngineDelegateCore.TemplateUnInstantiateRule?.Invoke(original) == true)
        {
            isShared = true;
            return original;
        }

        var instance = Asset is Template template ? template.Create() : ((SceneObject)Asset!).Clone();
        if (Asset is Template && EngineDelegateCore.TemplateUnInstantiateRule?.Invoke(instance) == true)
        {
            // All users share this one from now on, whichever scene they are in.
            instance.KeepAcrossScenes();
            Asset = instance;
            isShared = true;
        }

        return instance;
    }
}
