using BrixEngine.Implement;
using BrixGame;
using Builder.Bundles;
using Builder.Films;
using Builder.Sprites;
using Stage;

namespace Builder;

/// <summary>Turns the game's content into what comes with the game and what it downloads. Makes only what has changed.</summary>
/// <remarks>
/// The output has "packaged" (the built-in bundle and the loose files), and "server/CLIENT/VERSION" with the bundles under their final names and the bundle map.
/// </remarks>
public sealed class ContentBuilder
{
    /// <summary>The digits of the client version that the content is for; the content server's first folder.</summary>
    public static readonly string ClientVersion = GameConfig.VERSION_CODE.Replace(".", "");

    private const string Loose = "loose", Shared = "shared";

    private readonly BuildOptions options;
    private readonly Problems problems = new();
    private readonly BuildRecord last;
    private readonly BuildRecord next = new();
    private readonly List<string> built = [];
    private readonly PartCache cache;
    private string scriptKey = "";
    private int partsMade, partsToMake;

    private ContentBuilder(BuildOptions options)
    {
        this.options = options;
        last = BuildRecord.Read(RecordFile);
        cache = new PartCache(Path.Combine(options.Output, "cache"));
        // Templates may name every component of the game.
        ComponentTypes.Register(typeof(BrixBundleMap).Assembly);
    }

    private string RecordFile => Path.Combine(options.Output, "build.json");

    private string Packaged => Path.Combine(options.Output, "packaged");

    private string Server => Path.Combine(options.Output, "server", ClientVersion);

    /// <summary>Where a build's files lie until all of them are whole.</summary>
    private string Drafts => Path.Combine(options.Output, "drafts");

    public static BuildResult Build(BuildOptions options)
    {
        Directory.CreateDirectory(options.Output);
        // Two builds into one folder, as of two games started at once, take turns.
        using var turn = Turn.Take(Path.Combine(options.Output, "build.lock"));
        return new ContentBuilder(options).Build();
    }

    private BuildResult Build()
    {
        var files = SourceFile.FindAll(options.Content);
        next.Sources = Fingerprint(files);
        if (next.Sources == last.Sources && IsWhole(last))
            return new BuildResult([], last.Warnings, [], last.Version);

        var loose = files.FindAll(static f => f.Bundle == Loose);
        var artist = new Artist(files, Path.Combine(options.Output, "figures"));
        var (plans, index) = BundlePlanner.Plan(files.FindAll(static f => f.Bundle is not (Shared or Loose)), files, artist, options.ScriptAssembly, problems);
        var films = loose.Where(IsFilm).Select(file => PlanFilm(file, files, artist)).OfType<BundlePart>().ToList();
        if (problems.Errors.Count == 0)
            WriteAll([.. plans, PlanScripts(index)], index, loose.FindAll(static f => !IsFilm(f)), films);
        if (problems.Errors.Count > 0)
            return new BuildResult(problems.Errors, problems.Warnings, [], last.Version);

        artist.Tidy();
        next.Warnings = [.. problems.Warnings];
        next.Sizes = ((string[])[Packaged, Server])
            .SelectMany(static folder => new DirectoryInfo(folder).EnumerateFiles("*", SearchOption.AllDirectories))
            .ToDictionary(file => Path.GetRelativePath(options.Output, file.FullName), static file => file.Length);
        next.Write(RecordFile);
        return new BuildResult([], problems.Warnings, built, next.Version);
    }

    /// <summary>Of names, sizes and times alone: a build that has nothing to do reads no file.</summary>
    private string Fingerprint(List<SourceFile> files) => Hashing.Of(
    [
        .. ((Type[])[typeof(ContentBuilder), typeof(Template), typeof(BrixBundleMap)]).Select(static t => t.Module.ModuleVersionId.ToString()),
        Stamp(options.ScriptAssembly),
        Stamp(options.SigningKey),
        .. files.Select(static f => f.Place + Stamp(f.Path)),
    ]);

    private static string Stamp(string? path) => path is not null && new FileInfo(path) is { Exists: true } info ? $" {info.Length} {info.LastWriteTimeUtc.Ticks}" : " none";

    private static bool IsFilm(SourceFile file) => file.Extension == FilmCompiler.Extension;

    private BundlePart? PlanFilm(SourceFile file, List<SourceFile> all, Artist artist)
    {
        try
        {
            return FilmCompiler.Plan(file, all, artist);
        }
        catch (ContentException e)
        {
            problems.Add(e);
            return null;
        }
    }

    private BundlePlan PlanScripts(AssetIndex index)
    {
        var plan = new BundlePlan("scripts");
        if (options.ScriptAssembly is null)
            return plan;
        var assembly = File.ReadAllBytes(options.ScriptAssembly);
        if (!KeepsRules(assembly))
            return plan;

        using var key = SigningKey.Open(options.SigningKey);
        var bytes = SignedAssembly.Seal(assembly, key);
        index.Add(plan.Name, "Farm.dll.bytes", typeof(TextAsset), "scripts");
        plan.Parts.Add(new BundlePart("Farm.dll.bytes", Hashing.Of(bytes), () => bytes));

        scriptKey = SigningKey.PublicPart(key);
        return plan;
    }

    /// <summary>Scripts that the game would refuse are not signed.</summary>
    private bool KeepsRules(byte[] assembly)
    {
        using var domain = new ScriptDomain();
        domain.LoadAssembly(assembly);
        Main.InitScriptRuntime(domain);
        var breaches = domain.Check();
        foreach (var breach in breaches)
            problems.Add($"scripts: {breach}");
        return breaches.Count == 0;
    }

    private void WriteAll(IReadOnlyList<BundlePlan> plans, AssetIndex index, List<SourceFile> loose, List<BundlePart> films)
    {
        // New files come beside those of the last build, which stays whole until all of them are there.
        var files = Path.Combine(options.Output, "bundles");
        Directory.CreateDirectory(files);
        partsToMake = plans.Where(plan => last.Bundles.GetValueOrDefault(plan.Name)?.Key != plan.Key).Sum(static plan => plan.Parts.Count);
        foreach (var plan in plans)
            if (plan.Parts.Count > 0)
                next.Bundles[plan.Name] = Write(plan, files);
        if (problems.Errors.Count > 0)
            return;

        var map = MakeMap(plans, index);
        next.Version = Convert.ToInt32(Hashing.Of([map])[..7], 16) + 1;
        if (Directory.Exists(Drafts))
            Directory.Delete(Drafts, recursive: true);
        WritePackage(Path.Combine(Drafts, "packaged"), loose, films, files);
        WriteServer(Path.Combine(Drafts, "server"), map, files);
        Replace();
        foreach (var old in Directory.EnumerateFiles(files).Where(f => !next.Bundles.Values.Any(b => b.File == Path.GetFileName(f))).ToList())
            File.Delete(old);
        cache.Tidy(plans.SelectMany(static p => p.Parts).Concat(films));
    }

    private BuildRecord.Bundle Write(BundlePlan plan, string folder)
    {
        var key = plan.Key;
        if (last.Bundles.TryGetValue(plan.Name, out var old) && old.Key == key && IsWhole(Path.Combine(folder, old.File), old.Size))
            return old;
        var bytes = BundleWriter.Write(plan, cache, () => options.Progress?.Invoke(Interlocked.Increment(ref partsMade), partsToMake));
        var md5 = Hashing.Of(bytes);
        var bundle = new BuildRecord.Bundle(key, $"{plan.Name}-{md5[..8]}.bundle", bytes.Length, md5);
        File.WriteAllBytes(Path.Combine(folder, bundle.File), bytes);
        built.Add(plan.Name);
        return bundle;
    }

    private string MakeMap(IReadOnlyList<BundlePlan> plans, AssetIndex index)
    {
        var map = new BrixBundleMap();
        var infos = new List<BrixBundleInfo>();
        var assets = index.All.ToLookup(static e => e.Bundle, static e => e.Name);
        foreach (var plan in plans.Where(p => p.Name != BundlePlanner.BuiltIn && next.Bundles.ContainsKey(p.Name)))
        {
            var (name, file) = (plan.Name + ".bundle", next.Bundles[plan.Name]);
            map.BundleMap.Add(name, new BrixBundleMapItem { Name = name, FinalName = file.File, Size = file.Size, MD5 = file.Md5 });
            var isNeeded = plans.Any(p => p.Dependencies.Contains(plan.Name));
            infos.Add(new BrixBundleInfo(name, file.Size, [.. assets[plan.Name].Order(StringComparer.Ordinal)], !isNeeded, [.. plan.Dependencies.Select(static d => d + ".bundle")]));
        }
        return map.ToString(infos);
    }

    private void WritePackage(string folder, List<SourceFile> loose, List<BundlePart> films, string bundles)
    {
        Directory.CreateDirectory(Path.Combine(folder, "config"));
        foreach (var file in loose)
        {
            var path = Path.Combine(folder, file.Inside);
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            File.Copy(file.Path, path);
        }
        foreach (var (name, bytes) in films.SelectMany(cache.Get))
            File.WriteAllBytes(Path.Combine(folder, name), bytes);
        if (next.Bundles.TryGetValue(BundlePlanner.BuiltIn, out var builtIn))
            File.Copy(Path.Combine(bundles, builtIn.File), Path.Combine(folder, BuiltIn.FileName));
        if (scriptKey.Length > 0)
            File.WriteAllText(Path.Combine(folder, "config", "scripts.key"), scriptKey);
        // The game comes without bundles: it downloads all of them.
        File.WriteAllText(Path.Combine(folder, "bundlemap.map.txt"), new BrixBundleMap().ToString([]));
    }

    private void WriteServer(string folder, string map, string bundles)
    {
        Directory.CreateDirectory(folder);
        foreach (var (name, bundle) in next.Bundles)
            if (name != BundlePlanner.BuiltIn)
                File.Copy(Path.Combine(bundles, bundle.File), Path.Combine(folder, bundle.File));
        File.WriteAllText(Path.Combine(folder, "bundlemap.map.server.txt"), map);
    }

    /// <summary>Puts the drafts in the place of the last build. That takes no room on the disk, and a game that is open keeps the files that it reads.</summary>
    private void Replace()
    {
        // Whatever ends this halfway: without a record the next build does it again.
        File.Delete(RecordFile);
        var packaged = Path.Combine(Drafts, "packaged");
        foreach (var file in Directory.GetFiles(packaged, "*", SearchOption.AllDirectories))
        {
            var path = Path.Combine(Packaged, Path.GetRelativePath(packaged, file));
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            File.Move(file, path, overwrite: true);
        }
        if (Directory.Exists(Server))
            Directory.Delete(Server, recursive: true);
        Directory.CreateDirectory(Server);
        Directory.Move(Path.Combine(Drafts, "server"), Path.Combine(Server, $"{next.Version}"));
        Directory.Delete(Drafts, recursive: true);
    }

    /// <summary>Whether all that a build has made for the game and its downloads is there.</summary>
    private bool IsWhole(BuildRecord build) => build.Sizes.All(file => IsWhole(Path.Combine(options.Output, file.Key), file.Value));

    /// <summary>A disk that was full may have left half a file.</summary>
    private static bool IsWhole(string file, long size) => new FileInfo(file) is { Exists: true } info && info.Length == size;
}
