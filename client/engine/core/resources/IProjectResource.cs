using BrixGame;
using Stage;

namespace BrixEngine;

/// <summary>The one door to packaged content: assets, texts, files, scenes, and how much of them stays in memory.</summary>
/// <remarks>A callback runs on the main thread: within the call when the thing is at hand, else in a later frame. It gets nothing when the thing cannot be had.</remarks>
[ForScripts]
public interface IProjectResource
{
    /// <summary>Releases what belongs to the scene that is left. Who still waits for something is not called any more.</summary>
    void OnLeaveScene();

    /// <summary>Loads the bundles that the asset's bundle needs.</summary>
    void EnsureDependencies(string name);

    /// <summary>Loads an asset. A template comes as a new instance; give it back with <see cref="ReleaseAsset"/>.</summary>
    void GetAsset(string name, Action<string, StageObject?>? callback, LoadPriority priority = LoadPriority.Default);

    /// <summary>Whether there is an asset of that name; a request for another is never answered.</summary>
    bool HasAsset(string name);

    /// <summary>Loads what an act needs, and calls back with the act's name.</summary>
    void PreLoadActAsset(string name, Action<string>? callback);

    /// <summary>The bundle that holds the asset; the empty text when there is none.</summary>
    string GetBundleName(string asset);

    /// <summary>Replaces the loaded scenes by this one. The action runs when it begins to load.</summary>
    void GetScene(string name, Action? action = null, LoadPriority priority = LoadPriority.MostPrior);

    /// <summary>Loads the scene beside the others.</summary>
    void GetAdditiveScene(string name, Action? action = null, LoadPriority priority = LoadPriority.MostPrior);

    /// <summary>The text of a text asset, out of its bundle.</summary>
    void GetString(string name, Action<string, string?>? callback);

    /// <summary>The text of a file that is in no bundle.</summary>
    void GetText(string name, Action<string, string?> callback, bool fromStream = false);

    /// <summary>The bytes of a file that is in no bundle.</summary>
    void GetBytes(string name, Action<string, byte[]?> callback, bool fromStream = false);

    /// <summary>Loads a bundle with all its assets. The name may be that of an asset in it; the callback gets the bundle's.</summary>
    void PreloadBundle(string name, Action<string, Bundle?>? callback, LoadPriority priority = LoadPriority.Default, bool dependencyResource = false);

    /// <summary>Gives back what was handed out.</summary>
    void ReleaseAsset(string name, StageObject? thing);

    /// <summary>Reads the map of the packaged bundles anew.</summary>
    void LoadBundleMap(Action? onLoad = null);

    /// <summary>Takes an asset out of memory if nobody uses it, or by force.</summary>
    void RemoveAsset(string name, bool force = false, bool removeInBundleAsset = false);

    /// <summary>Releases the loose sounds that nobody uses. Bundles go by <see cref="ForceGCCache"/>.</summary>
    void RemoveAllAsset();

    /// <summary>Sets how dearly the asset's bundle is kept, and gives the thing back.</summary>
    void SetAssetReleasePriority(string name, int priority, StageObject? thing);

    /// <summary>Withdraws a request for an asset.</summary>
    void ReleaseAssetCallback(string name, Action<string, StageObject?> callback);

    /// <summary>How many files load at the same time.</summary>
    int MaxLoaderCount { set; }

    /// <summary>Seconds without a single byte after which a fetch from the server starts over.</summary>
    int LoadMaxTime { set; }

    /// <summary>How many bundles of scenes may stay beside the cache.</summary>
    int ScenePoolCount { set; }

    /// <summary>Watches the loading of bundles and of the bundles of assets, for a loading bar.</summary>
    void SetProgress(string[]? bundleNames, string[]? assetNames, Action<float>? handler, Action? onEnd);

    /// <summary>Watches the download of bundles.</summary>
    void SetProgress(string[]? names, Action<float>? handler, Action? onEnd);

    /// <summary>Serves the object under the name from now on, as if it had been loaded.</summary>
    void RegisterAsset(string name, StageObject thing);

    void AddLanguageResource(string text);

    string GetStringByKey(string key);

    /// <summary>Bytes of the bundles in memory.</summary>
    int GetCurrentCacheSize();

    int GetCacheCount();

    int GetPreferedCacheSize();

    void SetPreferedCacheSize(int bytes);

    /// <summary>Whether loading shall give way to the game.</summary>
    void SetLowAsyncLoadPriority(bool low);

    List<string> DumpAssetBundleCacheInfo();

    /// <summary>Keeps the bundle for the whole run.</summary>
    void SetAssetBundlePersistent(string bundleName);

    /// <summary>Keeps the bundle's assets for the whole run.</summary>
    void SetAssetPersistent(string bundleName);

    /// <summary>Releases whatever nobody needs, at once.</summary>
    void ForceGCCache();

    /// <summary>Releases down to the preferred size.</summary>
    void TryGCCache();

    /// <summary>This edition has no profiler: there is nothing to reset, and nothing to tell.</summary>
    void ResetCacheProfiler();

    string DumpCacheProfilerInfo();

    int GetPendingBundleCount();

    /// <summary>A figure of the profiler: 0.</summary>
    int GetLoadingBundleIn10Seconds();

    /// <summary>How many instances of templates are made in a frame.</summary>
    int MaximalInstantiationPerFrame { get; set; }

    /// <summary>The part of the preferred size at which regular releasing stops.</summary>
    float RegularGCFactor { get; set; }

    /// <summary>The same on a change of scenes.</summary>
    float SceneGCFactor { get; set; }

    /// <summary>Whether bundles are opened straight from their files, and only what is wanted is taken out; else each is read and unpacked whole.</summary>
    bool UseAssetBundleLoadFromFile { get; set; }

    /// <summary>Starts the download that the player has agreed to.</summary>
    void GoGetWWWFromServer();

    /// <summary>Tries again what the update could not do: the map that could not be had, the files that could not be written.</summary>
    void RetryUpdate();
}
