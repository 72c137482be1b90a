using Stage;

namespace BrixEngine.Implement;

/// <summary>Assets that are asked for one by one, and given back together.</summary>
internal sealed class AssetLoans
{
    private readonly List<(string Name, Action<string, StageObject?> Callback)> requests = [];
    private readonly List<(string Name, StageObject? Asset)> borrowed = [];

    /// <summary>Always answers, unless all is given back first: with nothing when there is no such asset.</summary>
    public void Borrow(string name, LoadPriority priority, Action<StageObject?> onArrival)
    {
        if (!BrixRootCore.ResMgr.HasAsset(name))
        {
            Log.Error("can not find asset: " + name);
            onArrival(null);
            return;
        }

        requests.Add((name, OnLoaded));
        BrixRootCore.ResMgr.GetAsset(name, OnLoaded, priority);

        void OnLoaded(string _, StageObject? asset)
        {
            borrowed.Add((name, asset));
            onArrival(asset);
        }
    }

    public void GiveBack()
    {
        foreach (var (name, callback) in requests)
            BrixRootCore.ResMgr.ReleaseAssetCallback(name, callback);
        foreach (var (name, asset) in borrowed)
            BrixRootCore.ResMgr.ReleaseAsset(name, asset);

        requests.Clear();
        borrowed.Clear();
    }
}
