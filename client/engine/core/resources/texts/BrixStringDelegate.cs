using Stage;

namespace BrixEngine.Implement;

/// <summary>Hands out the texts of text assets, and keeps them until the scene is left.</summary>
public sealed class BrixStringDelegate : ResComponent
{
    private readonly Dictionary<string, string> mStringDic = [];
    private readonly Dictionary<string, Action<string, string?>> mTxtHandlerDic = [];

    /// <summary>Calls back with the text, at once or when its bundle is there; with none when there is no such text.</summary>
    public void GetString(string name, Action<string, string?>? callback)
    {
        if (mStringDic.TryGetValue(name, out var text))
        {
            callback?.Invoke(name, text);
            return;
        }

        if (callback is not null)
            mTxtHandlerDic[name] = mTxtHandlerDic.GetValueOrDefault(name) + callback;

        ResourceMgr.AssetBundleGroup.GetAsset(name, OnGetAsset, LoadPriority.Default);
    }

    /// <summary>Who still waits is served by the next request for that text.</summary>
    public override void OnLeaveScene() => mStringDic.Clear();

    private void OnGetAsset(string name, StageObject? asset)
    {
        var text = (asset as TextAsset)?.Text;
        if (text is not null)
            mStringDic[name] = text;

        ResourceMgr.ReleaseAsset(name, asset);
        mTxtHandlerDic.Remove(name, out var waiting);
        foreach (var callback in Delegate.EnumerateInvocationList(waiting))
            BrixAssetBundleCacheManager.Answer(callback, name, text);
    }
}
