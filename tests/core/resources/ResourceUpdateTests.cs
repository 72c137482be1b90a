/*
 * Runs the game's resource update against a local content server that serves a map and seven
 * bundles from a folder below the fixture's root. Before a test, InitializeAsync writes the
 * packaged and served bundles, starts the server and hooks the engine's static callbacks so that
 * they log into events and failures. A test then starts or restarts Resources, waits until a
 * condition holds, and compares the logs, the requests and the files in the data folder. Tests
 * steer the server through faultOf, or by rewriting newer and the server folder, before the next
 * start.
 */
using System.Collections.Concurrent;
using BrixEngine;
using BrixEngine.Implement;
using Peers;
using Stage;
using Tests.Serving;

namespace Tests.Core;

/// <summary>Against a real server on this machine: two bundles came with the game, six newer ones lie on the server.</summary>
[Collection("stage")]
public sealed class ResourceUpdateTests : ResourceFixture, IAsyncLifetime
{
    private const string Map = SysConf.BUNDLEMAP_FILE_SERVER;

    private readonly Dictionary<string, TestBundle> newer = [];
    private readonly List<string> events = [];
    private readonly List<string> failures = [];
    /// <summary>
    /// Filled by the server's request handler while the test reads it, hence a concurrent queue.
    /// </summary>
    private readonly ConcurrentQueue<string> requested = new();
    /// <summary>
    /// Asked anew at each request through the closure in InitializeAsync, so a test can swap it
    /// while the server is running.
    /// </summary>
    private Func<string, ContentFault> faultOf = _ => ContentFault.None;
    private TroubledWeb web = null!;
    private ContentServer server = null!;

    /// <summary>
    /// Must end in the same 113/27 as GAME_RES_URL below, or the game would ask for files that are
    /// not there.
    /// </summary>
    private string ServerFolder => Path.Combine(Root, "content", "113", "27");

    public async ValueTask InitializeAsync()
    {
        Packaged["old.bundle"] = TestBundle.Of("stone");
        Packaged["farm.bundle"] = TestBundle.Of("hen.txt=old");
        // The same bundle on both sides: the update must recognise it as unchanged and leave it
        // out, so six of the seven served bundles are due for download.
        newer["old.bundle"] = Packaged["old.bundle"];
        newer["farm.bundle"] = TestBundle.Of("hen.txt=new");
        // The texts are 0, 2000, 4000, 6000 and 8000 characters long, so the downloads differ in
        // size.
        for (var i = 0; i < 5; i++)
            newer[$"new{i}.bundle"] = TestBundle.Of($"thing{i}.txt={new string('x', 2000 * i)}");

        Write(Folders.Packaged, SysConf.BUNDLEMAP_FILE, Packaged);
        Write(ServerFolder, Map, newer);

        web = new TroubledWeb(name =>
        {
            // Noted before the fault is chosen, so a faultOf that counts requests already sees the
            // current one.
            requested.Enqueue(name);
            return faultOf(name);
        });
        server = await ContentServer.Start(Path.Combine(Root, "content"), addRoutes: web.Enter);
        SysConf.GAME_RES_URL = server.Address + "content/113/27";
        EngineDelegateCore.DynamicResource = true;
        // Plays a player who agrees at once. Without the call to GoGetWWWFromServer the update
        // would stay at the question.
        EngineDelegateCore.OnShowUpdateAlert = bytes =>
        {
            events.Add($"ask {bytes}");
            Resources.GoGetWWWFromServer();
        };
        EngineDelegateCore.OnUpdateResource = names => events.Add($"update {names.Length}");
        EngineDelegateCore.StratOrEndDownload = begins => events.Add(begins ? "begin" : "end");
        // Logged as "no map", but the same callback also comes when a bundle cannot be had, as the
        // tests with a broken bundle or a missing new4.bundle rely on.
        EngineDelegateCore.NetWorkError = _ => events.Add("no map");
        EngineDelegateCore.NetWorkDownWWWError = (name, reason) => failures.Add($"{name} {reason}");
    }

    public async ValueTask DisposeAsync()
    {
        // The server reads from below Root, so it is stopped before the fixture's own Dispose
        // runs.
        await server.DisposeAsync();
        Dispose();
    }

    [Fact]
    public void Only_what_has_changed_is_fetched_two_files_at_a_time()
    {
        Resources.Start();
        Until(() => Resources.IsReady);

        // The size asked about is the sum of the six changed bundles; old.bundle is left out
        // because the packaged copy is still good.
        Assert.Equal([$"ask {newer.Where(entry => entry.Key != "old.bundle").Sum(entry => entry.Value.Bytes.Length)}", "update 6", "begin", "end"], events);
        // One request for the map and six for bundles, so nothing was fetched twice.
        Assert.Equal(7, requested.Count);
        Assert.InRange(web.MostAtOnce, 1, 2);
        Assert.Equal("new", Get<TextAsset>("hen.txt").Text);
        Assert.Equal("stone", Get<SceneObject>("stone").Name);
        Assert.Empty(failures);

        requested.Clear();
        events.Clear();
        Restart();
        Until(() => Resources.IsReady);
        // With everything already downloaded, a restart costs one request for the map, and the
        // player is neither asked nor told of an update.
        Assert.Equal([Map], requested);
        Assert.Equal(["begin", "end"], events);
    }

    [Fact]
    public void A_download_that_cannot_be_read_is_fetched_again_and_a_second_update_waits_for_it()
    {
        Resources.Start();
        Until(() => Resources.IsReady);
        // FileShare.None makes other attempts to open the file fail while the test holds it, so
        // the download is there but cannot be checked.
        using var locked = File.Open(Path.Combine(Folders.Data, FileOf("farm.bundle")), FileMode.Open, FileAccess.Read, FileShare.None);
        requested.Clear();

        // Start runs again on the same Resources, without Restart. The wait below is of use
        // because Start takes IsReady back; otherwise it would return at once, before the two
        // requests were made.
        Resources.Start();
        Until(() => Resources.IsReady);

        Assert.Equal([Map, FileOf("farm.bundle")], requested);
    }

    [Fact]
    public void A_go_ahead_that_nobody_asked_for_deletes_nothing()
    {
        Resources.Start();
        Until(() => Resources.IsReady);
        var downloaded = Downloaded().ToList();

        Restart();
        // No alert has been shown since the restart, so there is no list of files this consent
        // could belong to. It must neither finish the update nor touch earlier downloads.
        Resources.GoGetWWWFromServer();
        Assert.False(Resources.IsReady);
        Assert.Equal(downloaded, Downloaded());
    }

    [Fact]
    public void The_servers_map_wins_also_when_it_comes_second()
    {
        // Gives the packaged farm.bundle a dependency that the served one lacks. If the maps were
        // merged instead of replaced entry by entry, old.bundle would still show up in DependsOn
        // at the end.
        Packaged["farm.bundle"] = TestBundle.Of("hen.txt=old", needs: "old.bundle");
        Write(Folders.Packaged, SysConf.BUNDLEMAP_FILE, Packaged);
        EngineDelegateCore.DynamicResource = false;
        Resources.Start();
        Until(() => Resources.IsReady);
        (newer["farm.bundle"], newer["coop.bundle"]) = (TestBundle.Of("cow.txt=moo"), TestBundle.Of("hen.txt=moved"));
        Write(ServerFolder, Map, newer);

        EngineDelegateCore.DynamicResource = true;
        Resources.Start();
        Until(() => Resources.IsReady);

        Assert.Equal("moved", Get<TextAsset>("hen.txt").Text);
        Assert.Empty(Resources.Manager.GetBundle("farm.bundle")!.DependsOn);
    }

    [Fact]
    public void After_an_interrupted_download_only_the_missing_files_are_fetched()
    {
        // farm, new0, new1 and new2 come through, which makes the four files awaited below. The
        // pattern there does not match names ending in .bundle.part, so half-written files do not
        // count.
        faultOf = file => file.StartsWith("new3") || file.StartsWith("new4") ? ContentFault.Stall : ContentFault.None;
        Resources.Start();
        // The server must have heard of the stalled files, too, or it would count them for the second start.
        Until(() => Directory.GetFiles(Folders.Data, "*.bundle").Length == 4
            && requested.Contains(FileOf("new3.bundle")) && requested.Contains(FileOf("new4.bundle")));

        faultOf = _ => ContentFault.None;
        requested.Clear();
        Resources.Manager.WWWFileGroup.RemoveAllResource();
        Restart();
        Until(() => Resources.IsReady);

        // Two downloads may run at once and reach the server in either order, so the requests are
        // sorted before they are compared.
        Assert.Equal([Map, FileOf("new3.bundle"), FileOf("new4.bundle")], requested.Order(StringComparer.Ordinal));
    }

    [Fact]
    public void Files_that_no_map_names_any_more_go_when_all_new_ones_are_there()
    {
        Resources.Start();
        Until(() => Resources.IsReady);
        // Both names must be taken now, because FileOf looks into the server folder, which is
        // replaced below.
        var (first, kept) = (FileOf("farm.bundle"), FileOf("new1.bundle"));
        File.WriteAllText(Path.Combine(Folders.Data, "farm_0000.bundle.part"), "half");
        File.WriteAllText(Path.Combine(Folders.Data, "player.db"), "mine");

        newer["farm.bundle"] = TestBundle.Of("hen.txt=newest");
        newer.Remove("new0.bundle");
        // Write would leave the earlier files in place, and FileOf, which expects a single match
        // per bundle, would throw on two versions of farm.bundle.
        Directory.Delete(ServerFolder, recursive: true);
        Write(ServerFolder, Map, newer);
        faultOf = file => file == FileOf("farm.bundle") ? ContentFault.Stall : ContentFault.None;
        Restart();
        // The first start has already logged one "begin", so the second marks the downloads of
        // this restart. The new farm.bundle stalls, and the old one must still be there.
        Until(() => events.Count(static told => told == "begin") == 2);
        Assert.Contains(first, Downloaded());

        faultOf = _ => ContentFault.None;
        Resources.Manager.WWWFileGroup.RemoveAllResource();
        Restart();
        Until(() => Resources.IsReady);
        // Leaves farm and new1 to new4 besides player.db. The old farm file, new0 and the .part
        // file are gone, while a file that is no bundle stays.
        Assert.Equal(newer.Keys.Where(static name => name != "old.bundle").Select(FileOf).Append("player.db").Order(), Downloaded());
        Assert.Contains(kept, Downloaded());
        Assert.Equal("newest", Get<TextAsset>("hen.txt").Text);
    }

    [Theory]
    [InlineData(ContentFault.Short, "{0}|{1}|")]
    [InlineData(ContentFault.Altered, "{0}|{0}|")]
    [InlineData(ContentFault.Empty, "0|")]
    [InlineData(ContentFault.NotFound, "0|404 Not Found")]
    [InlineData(ContentFault.Endless, "0|more than {0} bytes")]
    public void A_file_that_is_not_what_the_map_says_is_reported_and_fetched_again(ContentFault fault, string reason)
    {
        var file = FileOf("farm.bundle");
        // The request at hand is already counted, so the first and second get the fault and the
        // third, with a count of 3, gets the good file. That makes the two failures expected
        // below.
        faultOf = name => name == file && requested.Count(asked => asked == file) < 3 ? fault : ContentFault.None;
        Resources.Start();
        Until(() => Resources.IsReady);

        var size = newer["farm.bundle"].Bytes.Length;
        // For a bundle of 200 bytes, Short is reported as 200|199| and Altered as 200|200|: there
        // the length fits, so the content must have been checked too.
        Assert.Equal(Enumerable.Repeat($"{file} {string.Format(reason, size, size - 1)}", 2), failures);
        Assert.Equal("new", Get<TextAsset>("hen.txt").Text);
    }

    [Theory]
    [InlineData(null)] // not found
    [InlineData("")]
    [InlineData("<html>maintenance</html>")]
    [InlineData("farm.bundle:../../farm.bundle:10:")]
    [InlineData("farm.bundle:/etc/farm.bundle:10:")]
    [InlineData("farm.bundle:farm\0.bundle:10:")]
    [InlineData("farm.bundle:accounts.json/farm.bundle:10:")]
    [InlineData("farm.bundle:bundlemap.map.server.txt:10:")]
    [InlineData("&BundleInfo%:AgAAAAFh")]
    public void Without_a_good_map_the_player_is_asked_to_try_again(string? map)
    {
        var path = Path.Combine(ServerFolder, Map);
        // Kept so that the same map can be put back for the retry.
        var good = File.ReadAllText(path);
        if (map is null)
            File.Delete(path);
        else
            File.WriteAllText(path, map);

        // The game gives up by its own clock, which must not run on while an answer is on its way.
        UntilInStep(Resources.Start, () => events.Count > 0);
        Assert.Equal(["no map"], events);
        // The map is tried more than once before the game gives up, and the attempts are bounded.
        Assert.InRange(failures.Count, 2, 21);
        Assert.False(Resources.IsReady);

        File.WriteAllText(path, good);
        Resources.RetryUpdate();
        Until(() => Resources.IsReady);
        Assert.Equal("new", Get<TextAsset>("hen.txt").Text);
    }

    [Fact]
    public void A_bundle_that_cannot_be_opened_is_no_download_even_if_the_map_describes_it()
    {
        var whole = newer["farm.bundle"];
        // Halved before Write makes the map, so the map's entry fits the broken bytes. What is
        // left to refuse the file is the attempt to open it.
        newer["farm.bundle"] = whole with { Bytes = whole.Bytes[..(whole.Bytes.Length / 2)] };
        Directory.Delete(ServerFolder, recursive: true);
        Write(ServerFolder, Map, newer);

        // Ends on success as well as on giving up, so a wrongly accepted bundle fails at the
        // assertion below instead of running into the wait's limit.
        UntilInStep(Resources.Start, () => Resources.IsReady || events.Contains("no map"));

        Assert.False(Resources.IsReady);
        Assert.DoesNotContain(FileOf("farm.bundle"), Downloaded());
    }

    [Fact]
    public void A_download_never_takes_the_place_of_the_players_own_files()
    {
        var accounts = Path.Combine(Folders.Data, "accounts.json");
        File.WriteAllText(accounts, "the player's secret");
        File.WriteAllText(Path.Combine(ServerFolder, "accounts.json"), "[]");
        // The entry names an existing file of the player as its target, and its size of 2 fits the
        // "[]" on the server. The name alone must be enough to refuse it.
        File.AppendAllText(Path.Combine(ServerFolder, Map), "\nx.bundle:accounts.json:2:d751713988987e9331980363e24189ce");

        UntilInStep(Resources.Start, () => Resources.IsReady || events.Contains("no map"));

        Assert.Equal("the player's secret", File.ReadAllText(accounts));
        Assert.False(Resources.IsReady);
    }

    [Fact]
    public void A_file_that_cannot_be_written_waits_for_the_player()
    {
        var file = FileOf("farm.bundle");
        // A folder with the name of the partial file keeps the download from being written.
        var blocker = Directory.CreateDirectory(Path.Combine(Folders.Data, file + ".part"));
        Resources.Start();
        // Waits for the loader to be free as well, so that a second attempt at the file would have
        // shown up in failures. Unlike a damaged download, a failed write is not repeated until
        // RetryUpdate.
        Until(() => failures.Count > 0 && Resources.Manager.BrixLoaderMgr.IsFree);
        Assert.Equal(["WRITE_ERROR " + file], failures);
        Assert.False(Resources.IsReady);

        blocker.Delete();
        Resources.RetryUpdate();
        Until(() => Resources.IsReady);
    }

    [Fact]
    public void The_download_bar_is_full_when_all_files_are_there()
    {
        var seen = new List<float>();
        var isOver = false;
        EngineDelegateCore.OnUpdateResource = names => Resources.SetProgress(names, seen.Add, () => isOver = true);
        Resources.Start();
        Until(() => isOver);

        Assert.True(Resources.IsReady);
        // Sorting changes nothing, so the bar never moved backwards.
        Assert.Equal(seen.Order(), seen);
        Assert.Equal(1, seen[^1]);
        Assert.True(seen.Distinct().Count() > 3);
    }

    [Fact]
    public void The_download_bar_is_not_full_while_a_file_cannot_be_had()
    {
        var seen = new List<float>();
        var isOver = false;
        EngineDelegateCore.OnUpdateResource = names => Resources.SetProgress(names, seen.Add, () => isOver = true);
        faultOf = file => file == FileOf("new4.bundle") ? ContentFault.NotFound : ContentFault.None;

        UntilInStep(Resources.Start, () => events.Contains("no map"));
        // The other files move the bar, but the missing one must keep it below 1.
        Assert.InRange(seen.Max(), 0.01f, 0.99f);

        faultOf = _ => ContentFault.None;
        Resources.RetryUpdate();
        Until(() => isOver);
        Assert.Equal(1, seen[^1]);
    }

    [Theory]
    [InlineData(false, true)]
    [InlineData(true, false)]
    public void Downloads_are_deleted_only_when_the_server_says_that_there_is_no_version(bool drop, bool remains)
    {
        Resources.Start();
        Until(() => Resources.IsReady);

        // Without dynamic resources the packaged bundles are used, so the text is "old" in both
        // cases; DropDownloads decides whether the downloaded files go.
        EngineDelegateCore.DynamicResource = false;
        EngineDelegateCore.DropDownloads = drop;
        Restart();
        Until(() => Resources.IsReady);

        Assert.Equal(remains, File.Exists(Path.Combine(Folders.Data, FileOf("farm.bundle"))));
        Assert.Equal("old", Get<TextAsset>("hen.txt").Text);
    }

    private static IEnumerable<string?> Downloaded() => Directory.GetFiles(Folders.Data).Select(Path.GetFileName).Order();

    /// <summary>
    /// Turns farm.bundle into the pattern farm_* and returns the served name. Single throws if the
    /// folder holds no match or more than one.
    /// </summary>
    private string FileOf(string bundle) => Path.GetFileName(Directory.GetFiles(ServerFolder, Path.GetFileNameWithoutExtension(bundle) + "_*").Single());
}
