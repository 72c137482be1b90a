using Stage;

namespace BrixEngine.Implement;

/// <summary>Loads scenes, each out of a bundle of its own.</summary>
public sealed class SceneBundleGroup(ResourceMgr manager) : ResComponent
{
    private string mCurScene = "";

    /// <summary>Whether a scene is about to replace the others.</summary>
    public bool IsLoading { get; private set; }

    /// <summary>Loads a scene in place of the others, or beside them.</summary>
    /// <param name="callBack">Called when the scene's bundle is there and the scene begins to load, unless another scene was asked for meanwhile.</param>
    public void GetScene(string name, Action? callBack, bool isAdditive)
    {
        var bundleName = manager.GetBundleName(name + AssetKinds.Scene);
        if (bundleName.Length == 0)
        {
            Log.Error("can not find scene: " + name);
            return;
        }

        if (!isAdditive)
            mCurScene = name;

        manager.AssetBundleGroup.PreloadBundle(bundleName, OnLoadAssetBundle, LoadPriority.MostPrior, dependencyResource: true);

        void OnLoadAssetBundle(string loaded, Bundle? bundle)
        {
            if (bundle is null)
                Logger.GetFile(LogFile.Res).LogError(loaded + " assetBundel == null");
            else if (isAdditive || mCurScene == name)
                LoadScene(name, loaded, callBack, isAdditive);
        }
    }

    private void LoadScene(string name, string bundleName, Action? callBack, bool isAdditive)
    {
        if (manager.AssetBundleGroup.CacheManager.Cache[bundleName] is { } cached)
        {
            cached.IsSceneBundle = true;
            cached.BundleInfo.IsDependency = true;
            cached.Touch();
        }

        callBack?.Invoke();
        if (isAdditive)
        {
            SceneLoader.Load(name, SceneLoadMode.Additive);
            return;
        }

        IsLoading = true;
        SceneLoader.Load(name, SceneLoadMode.Single).Then(_ => IsLoading = false);
    }
}
