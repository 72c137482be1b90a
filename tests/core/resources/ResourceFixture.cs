using BrixEngine;
using BrixEngine.Implement;
using Peers;
using Stage;
using Tests.Content;
using Tests.Stage;

namespace Tests.Core;

/// <summary>Folders with bundles of a few assets, as a fresh installation and its server have them, and the resource manager on top.</summary>
public abstract class ResourceFixture : StageFixture
{
    private readonly (string Data, string Packaged) usual = (Folders.Data, Folders.Packaged);

    protected ResourceFixture()
    {
        (EngineDelegateCore.DynamicResource, EngineDelegateCore.DropDownloads) = (false, false);
        Folders.Data = Path.Combine(Root, "data");
        Folders.Packaged = Directory.CreateDirectory(Path.Combine(Root, "packaged")).FullName;
        Resources = BrixRootCore.ResMgrImp = new ProjectResource { UseAssetBundleLoadFromFile = true };
    }

    protected string Root { get; } = Directory.CreateTempSubdirectory("farm-test-").FullName;

    protected ProjectResource Resources { get; set; }

    internal BrixAssetBundleCache Cache => Resources.Manager.AssetBundleGroup.CacheManager.Cache;

    /// <summary>The bundles that come with the game, by name.</summary>
    internal Dictionary<string, TestBundle> Packaged { get; } = [];

    public override void Dispose()
    {
        (Folders.Data, Folders.Packaged) = usual;
        (EngineDelegateCore.DynamicResource, EngineDelegateCore.DropDownloads) = (false, false);
        (EngineDelegateCore.OnShowUpdateAlert, EngineDelegateCore.OnUpdateResource, EngineDelegateCore.StratOrEndDownload) = (null, null, null);
        (EngineDelegateCore.NetWorkError, EngineDelegateCore.NetWorkDownWWWError) = (null, null);
        base.Dispose();
        Directory.Delete(Root, recursive: true);
        GC.SuppressFinalize(this);
    }

    /// <summary>Writes bundles and their map as the builder does.</summary>
    internal static void Write(string folder, string map, IReadOnlyDictionary<string, TestBundle> bundles)
    {
        Directory.CreateDirectory(folder);
        var items = new BrixBundleMap();
        var infos = new List<BrixBundleInfo>();
        foreach (var (name, bundle) in bundles)
        {
            var md5 = SysUtil.GetMD5Str(new MemoryStream(bundle.Bytes));
            var file = $"{Path.GetFileNameWithoutExtension(name)}_{md5[..8]}.bundle";
            File.WriteAllBytes(Path.Combine(folder, file), bundle.Bytes);
            items.AppendRead($"{name}:{file}:{bundle.Bytes.Length}:{md5}");
            infos.Add(new BrixBundleInfo(name, bundle.Size ?? bundle.Bytes.Length, [.. bundle.Assets], false, [.. bundle.Needs]));
        }

        File.WriteAllText(Path.Combine(folder, map), items.ToString(infos));
    }

    /// <summary>Starts the resource manager on the packaged bundles.</summary>
    protected void Start()
    {
        Write(Folders.Packaged, SysConf.BUNDLEMAP_FILE, Packaged);
        Resources.Start();
        Until(() => Resources.IsReady);
    }

    /// <summary>As after the game was closed and started again.</summary>
    protected void Restart()
    {
        Assets.Clear();
        Resources = BrixRootCore.ResMgrImp = new ProjectResource { UseAssetBundleLoadFromFile = true };
        Resources.Start();
    }

    protected virtual void Frame()
    {
        Frames();
        Resources.Update();
    }

    /// <summary>Runs frames until it holds; files are read in real time meanwhile.</summary>
    protected void Until(Func<bool> condition)
    {
        for (var i = 0; i < 5000 && !condition(); i++)
        {
            Frame();
            Thread.Sleep(1);
        }

        Assert.True(condition(), "it never came; the log says: " + string.Join('\n', Problems));
    }

    /// <summary>Starts something and runs frames until it holds. No frame passes while a file is read or fetched.</summary>
    protected void UntilInStep(Action start, Func<bool> condition)
    {
        var worker = Tasks.Worker;
        Tasks.Worker = static work => Task.Run(work).Wait();
        try
        {
            start();
            Until(condition);
        }
        finally
        {
            Tasks.Worker = worker;
        }
    }

    protected T Get<T>(string asset, LoadPriority priority = LoadPriority.Default)
        where T : StageObject
    {
        StageObject? found = null;
        var isAnswered = false;
        Resources.GetAsset(asset, (_, thing) => (found, isAnswered) = (thing, true), priority);
        Until(() => isAnswered);
        return Assert.IsAssignableFrom<T>(found);
    }
}
