using Stage;
using Utils;

namespace BrixEngine.Implement;

/// <summary>
/// Brings the bundles up to date: compares the content server's map with the one that came with the game, tells the
/// player how much there is to download, and fetches what is missing. Files that are there already stay.
/// </summary>
public sealed class ResourceUpdate : ResComponent
{
    // The player hears of a server that refuses or hangs after whichever comes first.
    private const int MaxMapFailures = 21;
    private const double MaxMapTime = 10;

    // A single file may fail after a long time on a slow line; several without any that comes are a reason to stop.
    private const int MaxFileFailures = 2;
    private const double MaxFileTime = 10;
    private const float MapRetryDelay = 0.5f;
    private const float FileRetryDelay = 0.2f;
    private const int MD5Length = 32;

    // Far more than any map has; a file's own length stands in the map.
    private const int MostMapBytes = 16 << 20;

    // The files to fetch, by final name.
    private readonly OrderedDictionary<string, BrixBundleMapItem> upatingMap = [];
    private readonly HashSet<string> written = [];

    // Those that wait for the player to try again.
    private readonly List<string> givenUp = [];
    private readonly List<(string File, double Time)> needReloadReses = [];
    private string _localMapText = "";
    private double beginTime;
    private int errorNum;
    private bool hasNoMap;

    // Only after the maps were compared is it known what to fetch, and what to delete.
    private bool awaitsGoAhead;

    /// <summary>Fetches both maps.</summary>
    public void synchronizeRes()
    {
        (hasNoMap, awaitsGoAhead) = (false, false);
        ForgetErrors();
        ResourceMgr.WWWFileGroup.GetTextFile(SysConf.BUNDLEMAP_FILE, onLoadBundleFromStream);
    }

    /// <summary>Fetches the files that are not there.</summary>
    public void Download()
    {
        if (!awaitsGoAhead)
            return;

        awaitsGoAhead = false;
        ForgetErrors();
        if (upatingMap.Count > 0)
            EngineDelegateCore.OnUpdateResource?.Invoke([.. upatingMap.Values.Select(static item => item.Name)]);

        EngineDelegateCore.StratOrEndDownload?.Invoke(true);
        foreach (var file in upatingMap.Keys)
            Fetch(file);

        checkCampareEnd();
    }

    /// <summary>Tries again after the map or files could not be had, or not be written.</summary>
    public void Retry()
    {
        if (hasNoMap)
            synchronizeRes();

        ForgetErrors();
        givenUp.ForEach(Fetch);
        givenUp.Clear();
    }

    /// <summary>The part of a bundle's file that has come, from 0 to 1.</summary>
    public float GetDownloaded(string bundleName)
    {
        var file = ResourceMgr.BundleRename.GetBundleItemFromOriginalName(bundleName)?.FinalName ?? "";
        if (!upatingMap.ContainsKey(file) || written.Contains(file))
            return 1;

        // A request that has ended may have failed.
        return ResourceMgr.WWWFileGroup.GetDownloadResource(file)?.Loader.WWW is { IsDone: false } request ? request.Progress : 0;
    }

    /// <summary>The file of a bundle that the update fetches; none for other bundles.</summary>
    public string? GetFileNameByBundleName(string bundleName) => upatingMap.Values.FirstOrDefault(item => item.Name == bundleName)?.FinalName;

    public override void Update()
    {
        for (var i = 0; i < needReloadReses.Count;)
        {
            var (file, time) = needReloadReses[i];
            if (Time.RealNow < time)
            {
                i++;
                continue;
            }

            needReloadReses.RemoveAt(i);
            Fetch(file);
        }
    }

    // Without its own map the game can still have everything from the server.
    private static bool IsMap(string? text)
    {
        try
        {
            new BrixBundleMap().Read(text ?? throw new FormatException("it cannot be read"));
            return true;
        }
        catch (FormatException e)
        {
            Log.Error($"{SysConf.BUNDLEMAP_FILE}: {e.Message}");
            return false;
        }
    }

    private static bool IsWhole(byte[] bytes, BrixBundleMapItem item) =>
        bytes.Length == item.Size
        && (item.MD5.Length != MD5Length || item.MD5.Equals(SysUtil.GetMD5Str(new MemoryStream(bytes)), StringComparison.OrdinalIgnoreCase))
        && Bundle.IsWhole(bytes, item.Name);

    private void Fetch(string file)
    {
        if (file == SysConf.BUNDLEMAP_FILE_SERVER)
            ResourceMgr.WWWFileGroup.getWWWFileFromServer(file, onLoadBundleFromServer, MostMapBytes);
        else if (upatingMap.TryGetValue(file, out var item))
            ResourceMgr.WWWFileGroup.getWWWFileFromServer(file, onGotWWW, item.Size);
    }

    private void ForgetErrors() => (errorNum, beginTime) = (0, Time.RealNow);

    private void FetchLater(string file, float delay) => needReloadReses.Add((file, Time.RealNow + delay));

    private void onLoadBundleFromStream(string name, string? text)
    {
        _localMapText = IsMap(text) ? text! : "";
        Fetch(SysConf.BUNDLEMAP_FILE_SERVER);
    }

    private void onLoadBundleFromServer(string name, WebRequest request)
    {
        try
        {
            if (request.Error is not null || request.Text.Length == 0)
                throw new FormatException(request.Error ?? "the answer is empty");

            // The server's files come first; the game's own map adds the bundles that the server does not have.
            var bundles = new List<BrixBundleInfo>();
            ResourceMgr.BundleRename.Read(request.Text, bundles.Add);
            ResourceMgr.ForgetBundles();
            bundles.ForEach(ResourceMgr.RegisterBundleIdx);
            beginCampare();
        }
        catch (FormatException e)
        {
            EngineDelegateCore.NetWorkDownWWWError?.Invoke(name, e.Message);
            hasNoMap = ++errorNum >= MaxMapFailures || Time.RealNow - beginTime > MaxMapTime;
            if (hasNoMap)
                EngineDelegateCore.NetWorkError?.Invoke(true);
            else
                FetchLater(name, MapRetryDelay);
        }
        finally
        {
            request.Dispose();
        }
    }

    private void beginCampare()
    {
        var local = new BrixBundleMap();
        local.Read(_localMapText);

        upatingMap.Clear();
        written.Clear();
        var total = 0L;
        foreach (var item in ResourceMgr.BundleRename.Items)
        {
            var isPackaged = local.BundleMap.TryGetValue(item.Name, out var packaged) && packaged.FinalName == item.FinalName;
            if (!isPackaged && !IsDownloaded(item) && upatingMap.TryAdd(item.FinalName, item))
                total += item.Size;
        }

        ResourceMgr.BundleRename.AppendRead(_localMapText, RegisterMissing);
        awaitsGoAhead = true;
        if (total == 0)
            Download();
        else
            EngineDelegateCore.OnShowUpdateAlert?.Invoke((int)Math.Min(total, int.MaxValue));
    }

    /// <summary>The game's own map is older: what it says of a bundle that the server has does not hold any more.</summary>
    private void RegisterMissing(BrixBundleInfo packaged)
    {
        if (ResourceMgr.GetBundle(packaged.Name) is null)
            ResourceMgr.RegisterBundleIdx(packaged);
    }

    private static bool IsDownloaded(BrixBundleMapItem item)
    {
        var file = new FileInfo(PathOf(item.FinalName));
        try
        {
            return file.Exists && file.Length == item.Size && IsWhole(File.ReadAllBytes(file.FullName), item);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warn($"{file.Name} cannot be read, and is fetched again: {e.Message}");
            return false;
        }
    }

    private static string PathOf(string file) => Path.Combine(Folders.Data, file);

    private void onGotWWW(string file, WebRequest request)
    {
        var item = upatingMap[file];
        var bytes = request.Bytes;
        if (request.Error is null && IsWhole(bytes, item))
        {
            ForgetErrors();
            Write(file, bytes);
        }
        else
        {
            var hasFailed = request.Error is not null || bytes.Length == 0;
            EngineDelegateCore.NetWorkDownWWWError?.Invoke(file, hasFailed ? $"{bytes.Length}|{request.Error}" : $"{item.Size}|{bytes.Length}|");
            TryAgain(file);
        }

        request.Dispose();
        checkCampareEnd();
    }

    /// <summary>Fetches the file again in a moment; once nothing comes any more, when the player wants to.</summary>
    private void TryAgain(string file)
    {
        if (givenUp.Count == 0 && (++errorNum < MaxFileFailures || Time.RealNow - beginTime < MaxFileTime))
        {
            FetchLater(file, FileRetryDelay);
            return;
        }

        givenUp.Add(file);
        if (givenUp.Count == 1)
            EngineDelegateCore.NetWorkError?.Invoke(true);
    }

    /// <summary>Writes beside the final name first: what has it is whole, also after the game was killed.</summary>
    private void Write(string file, byte[] bytes)
    {
        try
        {
            var path = PathOf(file);
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            File.WriteAllBytes(path + ".part", bytes);
            File.Move(path + ".part", path, overwrite: true);
            written.Add(file);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"{file} cannot be written: {e.Message}");
            givenUp.Add(file);
            EngineDelegateCore.NetWorkDownWWWError?.Invoke("WRITE_ERROR", file);
        }
    }

    private void checkCampareEnd()
    {
        if (written.Count < upatingMap.Count)
            return;

        DeleteOldFiles();
        ResourceMgr.HasInitialized = true;
        EngineDelegateCore.StratOrEndDownload?.Invoke(false);
    }

    /// <summary>Now that everything is there: bundles that no map names any more, and what was left of broken writes.</summary>
    private void DeleteOldFiles()
    {
        var named = ResourceMgr.BundleRename.Items.Select(static item => item.FinalName).ToHashSet();
        foreach (var path in Directory.EnumerateFiles(Folders.Data, "*.bundle*").Where(path => !named.Contains(Path.GetFileName(path))))
        {
            try
            {
                File.Delete(path);
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                Log.Warn($"{path} is of no use any more, but cannot be deleted: {e.Message}");
            }
        }
    }
}
