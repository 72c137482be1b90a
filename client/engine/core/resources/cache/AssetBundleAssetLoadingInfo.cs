using Stage;

namespace BrixEngine.Implement;

/// <summary>An open bundle out of which assets are being taken.</summary>
internal sealed class AssetBundleAssetLoadingInfo(string bundleName, Bundle bundle, LoadPriority priority)
{
    public string BundleName => bundleName;

    public Bundle AssetBundle => bundle;

    public LoadPriority Priority => priority;

    /// <summary>The running and finished loads by asset name.</summary>
    public OrderedDictionary<string, Request<StageObject>> Requests { get; } = [];

    public bool AllDone
    {
        get
        {
            foreach (var request in Requests.Values)
            {
                if (!request.IsDone)
                    return false;
            }

            return true;
        }
    }

    /// <summary>Starts to load the asset, unless that has begun already.</summary>
    public void Load(string assetName)
    {
        if (!Requests.ContainsKey(assetName))
            Requests[assetName] = bundle.Load(assetName);
    }
}
