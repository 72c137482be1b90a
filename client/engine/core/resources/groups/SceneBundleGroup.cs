using Stage;

namespace BrixEngine.Implement;

/// <summary>Loads scenes, each out of a bundle of its own.</summary>
public sealed class SceneBundleGroup : ResTypeGroup
{
    private string mCurScene = "";

    /// <summary>Whether a scene is about to replace the others.</summary>
    public bool IsLoading { get; private set; }

    /// <summary>How many bundles of scenes may stay beside the cache. None ever does.</summary>
    public int PoolCount { get; set; } = 2;

    /// <summary>Loads a scene in place of the others, or beside them.</summary>
    /// <param name="callBack">Called when the scene's bundle is there and the scene begins to load, unless another scene was asked for meanwhile.</param>
    public void GetScene(string name, Action? callBack, bool isAdditive)
    {
        // A template may bear the scene's plain name.
        var bundleName = ResourceMgr.GetBundleName(name + AssetKinds.Scene) is { Length: > 0 } found ? found : ResourceMgr.GetBundleName(name);
        if (bundleName.Length == 0)
        {
            Log.Error("can not find scene: " + name);
            return;
        }

        if (!isAdditive)
            mCurScene = name;

        var isAtHand = ResourceMgr.IsBundleCached(bundleName);
        ResourceMgr.AssetBundleGroup.PreloadBundle(bundleName, OnLoadAssetBundle, LoadPriority.MostPrior, dependencyResource: true);

        void OnLoadAssetBundle(string loaded, Bundle? bundle)
        {
            if (bundle is null)
            {
                Logger.GetFile(LogFile.Res).LogError(loaded + " assetBundel == null");
                return;
            }

            if (!isAdditive && !mCurScene.Equals(name, StringComparison.OrdinalIgnoreCase))
                return;

            if (!isAtHand)
                BrixAssetBundleCacheManager.Answer((_, action) => action?.Invoke(), name, callBack);
            LoadScene(name, loaded, isAdditive);
            if (isAtHand)
                callBack?.Invoke();
        }
    }

    /// <summary>Nothing is left to trim: the cache decides how long the bundles of scenes stay.</summary>
    public void OnAdditiveLevelLoaded()
    {
    }

    private void LoadScene(string name, string bundleName, bool isAdditive)
    {
        if (ResourceMgr.AssetBundleGroup.CacheManager.Cache[bundleName] is { } cached)
        {
            cached.IsSceneBundle = true;
            cached.BundleInfo.IsDependency = true;
            cached.Touch();
        }

        if (isAdditive)
        {
            SceneLoader.Load(name, SceneLoadMode.Additive);
            return;
        }

        IsLoading = true;
        SceneLoader.Load(name, SceneLoadMode.Single).Then(_ => IsLoading = false);
    }
}
