using Stage;

namespace BrixEngine.Implement;

/// <summary>Hands out the texts of text assets, and keeps them until the scene is left.</summary>
public sealed class BrixStringDelegate(ResourceMgr manager) : ResComponent
{
    private readonly Dictionary<string, string> mStringDic = [];

    /// <summary>Calls back with the text, at once or when its bundle is there; with none when there is no such text.</summary>
    public void GetString(string name, Action<string, string?>? callback)
    {
        if (mStringDic.TryGetValue(name, out var text))
        {
            callback?.Invoke(name, text);
            return;
        }

        manager.AssetBundleGroup.GetAsset(name, (_, asset) => callback?.Invoke(name, Take(name, asset)), LoadPriority.Default);
    }

    public override void OnLeaveScene() => mStringDic.Clear();

    private string? Take(string name, StageObject? asset)
    {
        var text = (asset as TextAsset)?.Text;
        if (text is not null)
            mStringDic[name] = text;

        manager.ReleaseAsset(name, asset);
        return text;
    }
}
