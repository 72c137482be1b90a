using System.Globalization;
using System.Text;
using Stage;

namespace BrixEngine.Implement;

/// <summary>
/// The loaded bundles, and objects that the game registered by name. When they take more than they should, the ones go
/// first that have not been used for longest; more can go when a scene is left.
/// </summary>
public sealed class BrixAssetBundleCache(ResourceMgr manager)
{
    /// <summary>Characters after which the report goes on in a new text.</summary>
    private const int ReportPage = 10000;

    private readonly OrderedDictionary<string, BrixBundleResource> cachedBundles = [];
    private readonly Dictionary<string, BrixAsset> addedAssets = [];
    private readonly List<BrixBundleResource> candidates = [];
    private double lastGCTime;
    private bool needGC;

    /// <summary>Bytes of the files of all cached bundles.</summary>
    public int CachedSize { get; private set; }

    public int CachedBundleCount => cachedBundles.Count;

    /// <summary>Bytes that the cache should stay below.</summary>
    public int PreferedCacheSize { get; set; } = 16 * 1024 * 1024;

    /// <summary>Releasing stops below this part of the preferred size.</summary>
    public float RegularGCFactor { get; set; } = 0.8f;

    /// <summary>The same for a change of scenes.</summary>
    public float SceneGCFactor { get; set; } = 0.8f;

    /// <summary>Least seconds between two passes.</summary>
    public float MinimalGCInterval { get; set; } = 5;

    public IEnumerable<BrixAsset> Assets => cachedBundles.Values.SelectMany(static bundle => bundle.LoadedAssets);

    public BrixBundleResource? this[string bundleName] => cachedBundles.GetValueOrDefault(bundleName);

    private BrixBundleResource? BundleOf(string assetName) => this[manager.GetBundleName(assetName)];

    /// <summary>Whether the asset can be had without loading a bundle.</summary>
    public bool HasLoadedAsset(string assetName)
    {
        if (BundleOf(assetName) is not { } bundle)
            return addedAssets.ContainsKey(assetName);

        return bundle.AssetBundle is not null || bundle[assetName] is { AssetValid: true };
    }

    /// <summary>The asset's record; its bundle counts as used.</summary>
    public BrixAsset? GetAssetInCache(string assetName)
    {
        var bundle = BundleOf(assetName);
        bundle?.Touch();
        return bundle?[assetName] ?? addedAssets.GetValueOrDefault(assetName);
    }

    /// <summary>Registers an object by name. One that had the name before is released.</summary>
    public void AddAsset(string name, BrixAsset asset)
    {
        if (addedAssets.TryGetValue(name, out var old))
            old.ReleaseAsset(withAsset: true);

        addedAssets[name] = asset;
    }

    /// <summary>Takes back what was handed out. Answers whether the asset came from here.</summary>
    public bool ReleaseAssetReference(string assetName, StageObject? thing)
    {
        if (BundleOf(assetName)?[assetName] is not { } asset)
            return false;

        asset.ReleaseAssetReference(thing);
        return true;
    }

    /// <summary>Sets how dearly the asset's bundle is kept, and takes back what was handed out.</summary>
    public void SetAssetReleasePriority(string assetName, ReleasePriority priority, StageObject? thing)
    {
        if (BundleOf(assetName) is not { } bundle)
            return;

        bundle.ReleasePriority = priority;
        if (bundle[assetName] is { } asset)
            asset.ReleaseAssetReference(thing);
        else
            StageObject.Destroy(thing);
    }

    public bool CacheAssetBundle(BrixBundleResource bundle)
    {
        if (!cachedBundles.TryAdd(bundle.Name, bundle))
            return false;

        CachedSize += bundle.Size;
        bundle.Touch();
        needGC = true;
        return true;
    }

    /// <summary>Holds the bundles that a scene needs, by a bundle without a file that stands for the scene.</summary>
    public void CacheSceneBundleDependency(BrixBundle bundle)
    {
        if (cachedBundles.ContainsKey(bundle.Name))
            return;

        var scene = new BrixBundleResource(bundle, null) { IsSceneBundle = true };
        foreach (var name in bundle.DependsOn)
        {
            if (this[name] is { } dependency)
                scene.AddDependency(dependency);
        }

        CacheAssetBundle(scene);
    }

    /// <summary>Releases down to the limit, unless the last pass was a moment ago.</summary>
    public void TryGC()
    {
        needGC = true;
        DoGC(suppress: true, force: false);
    }

    /// <summary>Releases whatever nobody needs, at once.</summary>
    public void ForceGC()
    {
        needGC = true;
        DoGC(suppress: true, force: true);
    }

    /// <summary>The regular pass, for moments in which nothing loads.</summary>
    /// <param name="suppress">Release also while the cache is below its size.</param>
    /// <param name="force">Now, whatever loads, and as much as possible.</param>
    public void DoGC(bool suppress, bool force)
    {
        if (!force && (!needGC || !manager.BrixLoaderMgr.IsFree || Time.RealNow - lastGCTime <= MinimalGCInterval))
            return;

        needGC = false;
        var release = suppress || CachedSize > PreferedCacheSize;
        Sweep(release, force);
        if (!release)
            return;

        var enough = force ? 0 : PreferedCacheSize * RegularGCFactor;
        // What was released may have been the last that needed others.
        while (ReleaseCandidates(enough, onLevel: false) && CachedSize >= enough)
            Sweep(release, force);

        lastGCTime = Time.RealNow;
    }

    /// <summary>Releases what may go with a scene.</summary>
    public void DoGCOnLoadLevel()
    {
        while (ReleaseCacheHasNoReference())
        {
        }
    }

    /// <summary>What the cache holds, for those who look for memory.</summary>
    public List<string> DumpCacheInfo()
    {
        var pages = new List<string>();
        var text = new StringBuilder();
        text.AppendLine($"Current Cache:{Megabytes(CachedSize)}");
        text.AppendLine($"Cached Bundles: {cachedBundles.Count}");
        text.AppendLine($"CanReleaseCount:{cachedBundles.Values.Count(static bundle => bundle.CanRelease())}");

        var bundles = cachedBundles.Values.OrderByDescending(static bundle => bundle.Size).ToList();
        foreach (var (i, bundle) in bundles.Index())
        {
            text.AppendLine(
                $"{i + 1} AssetBundle:{bundle.Name} Size:{Megabytes(bundle.Size)} CanRelease:{bundle.CanRelease()} AssetCount:{bundle.AssetCount} " +
                $"HasAssetBundle:{bundle.AssetBundle is not null} ReferenceCount:{bundle.ReferencedBy.Count} " +
                $"SurvivalTimeExpired:{bundle.SurvivalTimeExpired} IsSceneBundle:{bundle.IsSceneBundle}");
            foreach (var user in bundle.ReferencedBy)
                text.AppendLine($"    -{user.Name}  {Megabytes(user.Size)}");

            if (text.Length > ReportPage)
            {
                pages.Add(text.ToString());
                text.Clear();
            }
        }

        text.AppendLine("Groups:");
        foreach (var group in bundles.GroupBy(static bundle => bundle.Name.Split('_')[0]))
            text.AppendLine($" Name:{group.Key} Size:{Megabytes(group.Sum(static bundle => bundle.Size))} Count:{group.Count()}");

        return [.. pages, text.ToString()];
    }

    private static string Megabytes(int bytes) => string.Create(CultureInfo.InvariantCulture, $"{bytes / 1024f / 1024f:0.##}MB");

    /// <summary>Closes idle files, destroys idle instances and gathers the bundles that may be released.</summary>
    private void Sweep(bool release, bool force)
    {
        candidates.Clear();
        foreach (var bundle in cachedBundles.Values)
        {
            // Of a bundle that was unpacked whole, the file is of no more use.
            var mayClose = bundle.BundleInfo.CanForceRelease || !manager.UseAssetBundleLoadFromFile;
            if (mayClose && bundle.ReleasePriority != ReleasePriority.SaveBundle)
                bundle.ReleaseAssetBundle(force: false);

            if (release && bundle.CanRelease())
                AddCandidate(bundle);
            else if (release || force)
                bundle.ReleaseRedudantInstance(releaseAll: force);
        }
    }

    /// <summary>One round of releasing on a change of scenes; answers whether another one may find more.</summary>
    private bool ReleaseCacheHasNoReference()
    {
        candidates.Clear();
        var threshold = PreferedCacheSize * SceneGCFactor;
        var isFull = CachedSize >= threshold;
        var released = false;
        foreach (var bundle in cachedBundles.Values.ToList())
        {
            if (bundle.IsSceneBundle && isFull)
            {
                released |= Release(bundle, onLevel: true);
            }
            else if (bundle.IsSceneBundle)
            {
                bundle.IsSceneBundle = false;
                bundle.Touch();
            }
            else if (isFull && !bundle.HasReference && bundle.CanReleaseOnLevel())
            {
                AddCandidate(bundle);
            }
            else if (isFull)
            {
                bundle.ReleaseRedudantInstance(releaseAll: true);
            }
        }

        return ReleaseCandidates(threshold, onLevel: true) || released;
    }

    private void AddCandidate(BrixBundleResource bundle)
    {
        if (bundle.ReleasePriority == ReleasePriority.Default)
            candidates.Add(bundle);
    }

    /// <summary>Releases the candidates, longest unused first, until the cache is small enough. Answers whether any has gone.</summary>
    private bool ReleaseCandidates(float enough, bool onLevel)
    {
        candidates.Sort(static (a, b) => a.HitTime.CompareTo(b.HitTime));
        var released = false;
        foreach (var bundle in candidates)
        {
            released |= Release(bundle, onLevel);
            if (CachedSize < enough)
                break;
        }

        return released;
    }

    private bool Release(BrixBundleResource bundle, bool onLevel)
    {
        if (!bundle.Release(onLevel))
            return false;

        CachedSize -= bundle.Size;
        cachedBundles.Remove(bundle.Name);
        return true;
    }
}
