namespace BrixEngine.Implement;

/// <summary>Which bundle holds an asset.</summary>
public sealed class ResIdxMap : ResComponent
{
    private readonly Dictionary<string, string> mDicIntIdx = [];

    /// <summary>The asset's bundle, or the empty text.</summary>
    public string GetBundleName(string asset) => mDicIntIdx.GetValueOrDefault(asset, "");

    /// <summary>Notes where the asset is. The first bundle that has it stays.</summary>
    public void RegResIdx(string asset, string bundle)
    {
        if (!mDicIntIdx.TryAdd(asset, bundle) && mDicIntIdx[asset] != bundle)
            Logger.GetFile(LogFile.Res).LogWarning($"ResIdxMap:{asset} is exist in {mDicIntIdx[asset]}");
    }

    public void UnRegisterByAssetName(string asset) => mDicIntIdx.Remove(asset);
}
