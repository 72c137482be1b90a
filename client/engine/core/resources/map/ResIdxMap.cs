namespace BrixEngine.Implement;

/// <summary>Which bundle holds an asset.</summary>
public sealed class ResIdxMap : ResComponent
{
    private readonly Dictionary<string, string> bundleOfAsset = [];

    /// <summary>The asset's bundle, or the empty text.</summary>
    public string GetBundleName(string asset) => bundleOfAsset.GetValueOrDefault(asset, "");

    /// <summary>Notes where the asset is. The first bundle that has it stays.</summary>
    public void RegResIdx(string asset, string bundle)
    {
        if (!bundleOfAsset.TryAdd(asset, bundle) && bundleOfAsset[asset] != bundle)
            Logger.GetFile(LogFile.Res).LogWarning($"ResIdxMap:{asset} is exist in {bundleOfAsset[asset]}");
    }

    public void UnRegisterByAssetName(string asset) => bundleOfAsset.Remove(asset);
}
