using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;
using Stage;
using Utils;

namespace BrixGame;

/// <summary>Shows the players' portraits: those that come with the game, and their own pictures from the web.</summary>
/// <remarks>A picture is downloaded once. It is kept in memory for its player, and in a file for later runs.</remarks>
public sealed partial class HeadMod : BrixModule
{
    /// <summary>The portrait that stands for a player's own picture, and is shown while there is none.</summary>
    private const int OwnPicture = 1;

    private const int HEAD_CACHE_MAX_NUM = 50;

    private static HeadMod? _instance;

    private readonly Dictionary<string, HeadInfo> dictCachePlayerHead = [];
    private readonly Dictionary<(string Player, string Url), string> dictLoading = [];
    private readonly Dictionary<(string Player, string Url), Action<HeadInfo?>> dictWaitLoadedExecute = [];

    /// <summary>Portraits that have left the cache while an image showed them.</summary>
    private readonly List<HeadInfo> retired = [];

    /// <summary>What was last asked for each image: a row of a list may show somebody else before its picture has come.</summary>
    private readonly ConditionalWeakTable<Image, object> lastRequests = [];

    [ForScripts]
    public static HeadMod Instance => _instance ??= new HeadMod();

    public override void Start()
    {
        base.Start();
        EmptyCache();
    }

    public override void Dispose()
    {
        base.Dispose();
        StopDownloads();
        foreach (var head in dictCachePlayerHead.Values.Concat(retired))
            head.destroy();
        dictCachePlayerHead.Clear();
        retired.Clear();
        dictLoading.Clear();
        dictWaitLoadedExecute.Clear();
        CheckFBImageFileSizeAndDelete();
    }

    /// <summary>Puts a player's portrait on an image that is seen.</summary>
    /// <param name="sn">The number of a portrait that comes with the game; the first one gives way to the picture at the address.</param>
    [ForScripts]
    public void GetPlayerHead(int sn, string humanId, string? url, GameImage? img)
    {
        var isFromWeb = sn == OwnPicture && !string.IsNullOrEmpty(url);
        SDKUtils.SDKDebug($"头像设置[获取]_sn={sn}_是否网络下载:《{isFromWeb}》_humanId={humanId}", "");
        if (isFromWeb)
            GetPlayerHead(humanId, url, img);
        else
            GetPlayerHead(sn, img);
    }

    /// <summary>The same for the player at this device.</summary>
    [ForScripts]
    public void GetOwnHead(int sn, GameImage? img) => GetPlayerHead(sn, PlayerInfo.Instance.HumanId.Written(), PlayerInfo.Instance.FaceBookHeadUrl, img);

    /// <summary>Puts a portrait that comes with the game on an image that is seen.</summary>
    [ForScripts]
    public void GetPlayerHead(int sn, GameImage? img)
    {
        if (img?.GetSprite is not { } shown)
            return;

        lastRequests.Remove(shown);
        GetPlayerHead(sn, (string? icon) =>
        {
            SDKUtils.SDKDebug("==========显示《本地》_是否显示:" + img.Visible, img.sceneObject!.Path);
            if (!img.Visible)
                return;

            // A picture from the web has no name, so no other name takes it away.
            if (img.LazyLoader is { SpriteName: "" })
                img.Texture = LazyLoaders.emptySprite;
            img.Sprite = icon ?? "";
        });
    }

    /// <summary>Tells the sprite of a portrait that comes with the game; none when there is no such portrait.</summary>
    public void GetPlayerHead(int sn, Action<string?> callback) => callback(ConfProfilePhoto.Get(sn)?.Icon);

    /// <summary>Puts a picture from the web on an image. Until it has come, and if it never does, the image shows the first portrait.</summary>
    [ForScripts]
    public void GetPlayerHead(string humanId, string? url, GameImage? img)
    {
        if (img?.GetSprite is not { } shown)
            return;

        if (Cached(humanId, url) is null)
            GetPlayerHead(OwnPicture, img);
        var request = new object();
        lastRequests.AddOrUpdate(shown, request);
        GetPlayerHead(humanId, url, head =>
        {
            if (head is not null && shown && lastRequests.TryGetValue(shown, out var last) && last == request)
                Show(head, img);
        });
    }

    /// <summary>Tells a player's picture from the web: at once when it is in memory, else later; none when it cannot be had.</summary>
    public void GetPlayerHead(string humanId, string? url, Action<HeadInfo?> callback)
    {
        if (Cached(humanId, url) is { } known)
        {
            callback(known);
            return;
        }

        Retire(humanId);
        if (!IsWebAddress(url))
        {
            callback(null);
            return;
        }

        var load = (humanId, url);
        dictWaitLoadedExecute[load] = dictWaitLoadedExecute.GetValueOrDefault(load) + callback;
        if (dictLoading.ContainsKey(load))
            return;

        CheckCacheNum();
        Load(humanId, url, CheckFileIsExists(GetSDCardFileFullPath(humanId, url)));
    }

    /// <summary>Empties the cache when it is full, and frees what nobody shows any more.</summary>
    public void CheckCacheNum()
    {
        if (dictCachePlayerHead.Count >= HEAD_CACHE_MAX_NUM)
            EmptyCache();
        FreeRetired();
    }

    protected override bool EnableInCurrentState() => GameState.CurrentState == States.NORMAL;

    // Other players choose the address: it must not lead to this device's files.
    private static bool IsWebAddress([NotNullWhen(true)] string? url) =>
        Uri.TryCreate(url, UriKind.Absolute, out var address) && (address.Scheme == Uri.UriSchemeHttp || address.Scheme == Uri.UriSchemeHttps);

    private static void Show(HeadInfo head, GameImage img)
    {
        if (head.Sprite is not { } sprite)
            return;

        SDKUtils.SDKDebug("==========显示《网络头像》_是否显示:" + img.Visible, img.sceneObject!.Path);
        if (!img.Visible)
            return;

        img.Sprite = "";
        img.Texture = sprite;
        head.Ref = img;
    }

    private HeadInfo? Cached(string humanId, string? url) =>
        dictCachePlayerHead.TryGetValue(humanId, out var head) && head.HeadUrl == url ? head : null;

    private void Load(string humanId, string url, bool isLocal)
    {
        SDKUtils.SDKDebug("加载头像,是否存在本地:" + isLocal, url);
        var source = dictLoading[(humanId, url)] = isLocal ? "file:///" + GetSDCardFileFullPath(humanId, url) : url;
        StartWWW(source, texture => Loaded(humanId, url, isLocal, texture));
    }

    private void Loaded(string humanId, string url, bool isLocal, Texture? texture)
    {
        if (texture is null && isLocal)
        {
            DeleteSaved(humanId, url);
            Load(humanId, url, isLocal: false);
            return;
        }

        dictLoading.Remove((humanId, url));
        dictWaitLoadedExecute.Remove((humanId, url), out var waiting);
        var head = texture is null ? null : Keep(humanId, url, isLocal, texture);
        foreach (var caller in Delegate.EnumerateInvocationList(waiting))
        {
            try
            {
                caller(head);
            }
            catch (Exception e)
            {
                D.error("The portrait of player {0} could not be shown: {1}", humanId, e);
            }
        }
    }

    private HeadInfo Keep(string humanId, string url, bool isLocal, Texture texture)
    {
        SDKUtils.SDKDebug("头像下载完毕,是否是本地文件:" + isLocal, "wwwURL:" + url);
        if (!isLocal)
            SaveFBHeadImageToSDCard(humanId, url, Pictures.EncodePng(texture.Pixels!, texture.Width, texture.Height));
        Retire(humanId);
        return dictCachePlayerHead[humanId] = new HeadInfo { Text2d = texture, HeadUrl = url };
    }

    private void Retire(string humanId)
    {
        if (dictCachePlayerHead.Remove(humanId, out var replaced))
            retired.Add(replaced);
        FreeRetired();
    }

    internal void EmptyCache()
    {
        retired.AddRange(dictCachePlayerHead.Values);
        dictCachePlayerHead.Clear();
    }

    private void FreeRetired()
    {
        foreach (var head in retired.FindAll(static head => !head.IsRef))
        {
            retired.Remove(head);
            head.destroy();
        }
    }
}
