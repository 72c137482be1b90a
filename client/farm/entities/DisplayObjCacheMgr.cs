using BrixEngine;
using Stage;
using Utils;

namespace BrixGame;

/// <summary>Where things on the farm get what shows them: assets from the resources, and objects for sprites that were used before.</summary>
[ForScripts]
public sealed class DisplayObjCacheMgr : Singleton<DisplayObjCacheMgr>
{
    private const string CopyMark = "(Clone)";
    private const int MostCopies = 4;

    private readonly Dictionary<string, List<SceneObject>> mCacheResDic = [];
    private readonly Dictionary<string, List<Action<SceneObject?>>> mLoadAssetCallback = [];
    private SceneObject? mBuildingObjectRoot;

    /// <summary>Objects for sprites live here, whatever scene is shown.</summary>
    [NativeOnly] internal SceneObject? mBuildingContainer;

    /// <summary>Makes the objects under which the farm's things stand.</summary>
    public void Init()
    {
        if (mBuildingObjectRoot)
            return;

        mBuildingObjectRoot = new SceneObject("BuildingRoot");
        mBuildingObjectRoot.KeepAcrossScenes();
        _ = new SceneObject("block", mBuildingObjectRoot);
        mBuildingContainer = new SceneObject("building", mBuildingObjectRoot);
        _ = new SceneObject("tree", mBuildingObjectRoot);
        _ = new SceneObject("player", mBuildingObjectRoot);
    }

    /// <summary>An object that nobody uses. It counts as used once it is active.</summary>
    public SceneObject? GetAsset(string name)
    {
        if (!mCacheResDic.TryGetValue(name, out var known))
            return null;

        // Whatever stood in a scene that is gone went with it.
        known.RemoveAll(static thing => !thing);
        return known.Find(static thing => !thing.ActiveSelf);
    }

    /// <summary>Takes an object back for the next user.</summary>
    public void FreeRes(string name, SceneObject? thing)
    {
        if (string.IsNullOrEmpty(name) || !thing)
            return;

        if (!mCacheResDic.TryGetValue(name, out var known))
            mCacheResDic[name] = known = [];

        thing!.Name = thing.Name.Replace(CopyMark, "");
        thing.SetActive(false);
        if (!known.Contains(thing))
            known.Add(thing);
    }

    /// <summary>Makes spare copies of a known object.</summary>
    public bool ExpandCachedResSize(string name)
    {
        if (!mCacheResDic.TryGetValue(name, out var known))
            return false;

        known.RemoveAll(static thing => !thing);
        for (var i = Math.Min(known.Count, MostCopies); i > 0; i--)
        {
            var copy = known[0].Clone(known[0].Parent);
            copy.Name = copy.Name.Replace(CopyMark, "");
            copy.SetActive(false);
            known.Add(copy);
        }

        return true;
    }

    /// <summary>Asks for a copy of a template.</summary>
    public void GetOrLoadAsset(string name, Action<string, StageObject?> callback, bool needSaveOriginal = false) =>
        BrixRootCore.ResMgr.GetAsset(name, callback, LoadPriority.MostPrior);

    /// <summary>Asks for a sprite.</summary>
    public void GetOrLoadTexture(string name, Action<string, StageObject?> callback) =>
        BrixRootCore.ResMgr.GetAsset(name, callback, LoadPriority.MostPrior);

    public void ReleaseAsset(string name, StageObject? thing) => BrixRootCore.ResMgr.ReleaseAsset(name, thing);

    /// <summary>Asks for a copy of a template. The callback can be withdrawn.</summary>
    public void LoadAsset(string name, Action<SceneObject?> callback)
    {
        if (!mLoadAssetCallback.TryGetValue(name, out var waiting))
            mLoadAssetCallback[name] = waiting = [];

        waiting.Add(callback);
        BrixRootCore.ResMgr.GetAsset(name, OnLoadAsset, LoadPriority.MostPrior);
    }

    public void RemoveCallback(string name, Action<SceneObject?> callback) => mLoadAssetCallback.GetValueOrDefault(name)?.Remove(callback);

    /// <summary>Withdraws all callbacks.</summary>
    public void Reset() => mLoadAssetCallback.Clear();

    /// <summary>Forgets the objects in the pool.</summary>
    public void Dispose() => mCacheResDic.Clear();

    private void OnLoadAsset(string name, StageObject? thing)
    {
        // Every request brings a copy; each goes to the one who has waited longest.
        if (mLoadAssetCallback.GetValueOrDefault(name) is not { Count: > 0 } waiting)
        {
            ReleaseAsset(name, thing);
            return;
        }

        var callback = waiting[0];
        waiting.RemoveAt(0);
        callback(thing as SceneObject);
    }
}
