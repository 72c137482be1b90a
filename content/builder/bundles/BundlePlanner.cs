/*
 * Turns source files into one BundlePlan per bundle and fills the AssetIndex on the way. Plan runs
 * in two rounds: AddFolder enters the names and sets aside pictures, templates, materials, acts
 * and fonts, and the later steps work on these once the names are known. Parts hold a key and a
 * function, so slow work such as drawing or compiling models waits until somebody asks for the
 * part. Faults go into the shared Problems, mostly through Guarded, so one bad file does not stop
 * the others.
 */
using System.Text;
using BrixGame;
using Builder.Fonts;
using Builder.Levels;
using Builder.Models;
using Builder.Sounds;
using Builder.Sprites;
using Builder.Tables;
using Builder.Widgets;
using Stage;

namespace Builder.Bundles;

/// <summary>Decides what becomes of every source file, and checks that all of it fits together.</summary>
internal sealed class BundlePlanner
{
    /// <summary>The bundle that comes with the game. Its assets are named by their paths, and its pictures stay whole.</summary>
    public const string BuiltIn = "builtin";

    private readonly Problems problems;
    private readonly AssetIndex index;
    private readonly Artist artist;
    private readonly ModelShelf models;
    private readonly MeshCompiler meshes;
    private readonly ILookup<string, SourceFile> includes;
    /// <summary>
    /// Sorted by ordinal name, so that the plans come out in the same order whatever order the
    /// folders were added in.
    /// </summary>
    private readonly SortedDictionary<string, BundlePlan> plans = new(StringComparer.Ordinal);
    private readonly Dictionary<string, List<SourceFile>> sprites = [];
    /// <summary>
    /// By file name without folder and extension, which is how TemplateExpander asks for nested
    /// ones. The data is parsed once, in AddFile.
    /// </summary>
    private readonly Dictionary<string, (SourceFile File, DataNode Data)> templates = [];
    /// <summary>
    /// Filled by ReadTemplate and read by CheckWidgets at the very end; scenes are not in it.
    /// </summary>
    private readonly Dictionary<string, (Template Template, string Place)> compiled = [];
    /// <summary>
    /// By file name with extension. The value is null where ShaderCheck gave no shader.
    /// </summary>
    private readonly Dictionary<string, Shader?> shaders = [];
    /// <summary>
    /// Files that name other assets. They wait for AddLinked, since a name may belong to a folder
    /// that has not been read yet.
    /// </summary>
    private readonly List<SourceFile> linked = [];
    private readonly List<SourceFile> acts = [];
    private readonly List<SourceFile> fonts = [];
    private readonly List<TableAsset> wanted = [];
    /// <summary>
    /// Text from tables, templates and scenes, from which AddFonts takes the characters that the
    /// fonts need.
    /// </summary>
    private readonly List<string> texts = [];

    /// <summary>
    /// Models, meshes and shader includes are looked up in the whole content, not just in the files
    /// to be bundled, because a bundled file may use one that lies elsewhere.
    /// </summary>
    private BundlePlanner(IReadOnlyList<SourceFile> all, Artist artist, Problems problems)
    {
        this.problems = problems;
        index = new AssetIndex(problems);
        this.artist = artist;
        models = new ModelShelf(all);
        meshes = new MeshCompiler(all, models);
        includes = all.Where(static f => f.Extension == ".glsl").ToLookup(static f => f.Name);
    }

    /// <param name="files">What goes into bundles.</param>
    /// <param name="all">All files of the content: what is shared goes into others.</param>
    /// <param name="scripts">The compiled scripts, if there are any.</param>
    public static (IReadOnlyCollection<BundlePlan> Plans, AssetIndex Index) Plan(
        IReadOnlyList<SourceFile> files,
        IReadOnlyList<SourceFile> all,
        Artist artist,
        string? scripts,
        Problems problems)
    {
        var planner = new BundlePlanner(all, artist, problems);
        // The order of these steps counts. AddLinked needs the index that AddFolder fills;
        // AddFonts needs the texts that AddLinked collects; CheckWidgets needs the templates that
        // AddLinked compiles.
        foreach (var folder in files.GroupBy(static f => f.Bundle))
            planner.AddFolder(folder.Key, [.. folder]);
        planner.AddSheets();
        planner.AddLinked();
        planner.AddFonts();
        planner.CheckActs();
        planner.CheckWanted();
        planner.CheckWidgets(scripts);
        return (planner.plans.Values, planner.index);
    }

    private BundlePlan PlanOf(string bundle) => plans.TryGetValue(bundle, out var plan) ? plan : plans[bundle] = new BundlePlan(bundle);

    private void AddFolder(string bundle, List<SourceFile> files)
    {
        // A single file below "tables/" makes the whole folder a table bundle: it goes to
        // TableCompiler, and none of its files passes through AddFile.
        if (files.Exists(static f => f.Inside.StartsWith("tables/", StringComparison.Ordinal)))
            AddTables(bundle, files);
        else
            foreach (var file in files)
                Guarded(file, () => AddFile(file));
    }

    private void AddFile(SourceFile file)
    {
        // A whole picture becomes a file of its own, any other goes into a sheet. In the built-in
        // bundle pictures are whole unless they lie in "sprites/"; elsewhere only those in
        // "textures/" are.
        var isWhole = file.Bundle == BuiltIn ? !file.Inside.StartsWith("sprites/", StringComparison.Ordinal) : file.Inside.StartsWith("textures/", StringComparison.Ordinal);
        // A whole file "builtin/icons/a.png" is named "icons/a.png"; in other bundles, and for
        // built-in sprites, only "a.png" is left.
        var name = file.Bundle == BuiltIn && isWhole ? file.Inside : file.Name;
        // The order of the cases counts: a whole .svg or .figure is drawn by the first picture
        // case, one for a sheet falls to the next, and a whole .png reaches the default and is
        // copied as it is.
        switch (file.Extension)
        {
            case ".md" or ".glsl":
                break;
            case ".svg" or ".figure" when isWhole:
                Add(file, Path.ChangeExtension(name, ".png"), artist.SharedKey, () => Encode(artist.Draw(file)));
                break;
            case var extension when !isWhole && Artist.CanDraw(extension):
                // The sprite is known by name from here on, though it is drawn only when the
                // sheets are made.
                index.Add(file.Bundle, Path.ChangeExtension(name, ".png"), typeof(Sprite), file.Place);
                if (!sprites.TryGetValue(file.Bundle, out var list))
                    sprites[file.Bundle] = list = [];
                list.Add(file);
                break;
            case ".font":
                index.Add(file.Bundle, Path.ChangeExtension(name, ".ttc"), typeof(Font), file.Place);
                fonts.Add(file);
                break;
            case AssetKinds.Template:
                // Parsing comes first, so a template that cannot be read enters neither the
                // templates nor the index. Of several with the same name, the first is kept and
                // linked.
                if (templates.TryAdd(Path.GetFileNameWithoutExtension(name), (file, DataNode.Parse(file.Bytes, file.Place))))
                    linked.Add(file);
                index.Add(file.Bundle, name, typeof(Template), file.Place);
                break;
            case AssetKinds.Scene or ".material" or ".mat" or ".asset":
                linked.Add(file);
                index.Add(file.Bundle, name, AssetKinds.Of(name).Type, file.Place);
                break;
            case ActCheck.Act or ActCheck.Machine:
                // The file goes into the bundle unchanged; CheckActs reads it later, when the
                // assets it names can be found.
                acts.Add(file);
                Add(file, name);
                break;
            case ".shader":
                AddShader(file, name);
                break;
            case ".txt" when file.Name == GameConfig.Game_MAP_Name:
                MapCheck.Run(file, problems);
                Add(file, name);
                break;
            case ".mesh":
                Add(file, name, meshes.KeyOf(file), () => MeshFile.Write(meshes.Build(file)));
                break;
            case ".land":
                AddLand(file);
                break;
            case ".model":
                var text = Encoding.UTF8.GetString(file.Bytes);
                // The model is read now just for its clips, because other files may name them;
                // compiling it waits. Without a prefix, the clip "run" of "hero.model" is entered
                // as "hero@run".
                var figure = ModelReader.Read(text, file.Place, models);
                foreach (var clip in figure.Clips)
                    index.AddClip(file.Bundle, (figure.ClipPrefix.Length > 0 ? figure.ClipPrefix : Path.GetFileNameWithoutExtension(name) + "@") + clip.Name, file.Place);
                Add(file, name, models.KeyOf(file), () => ModelCompiler.Compile(text, file.Place, models));
                break;
            case ".anim":
                Add(file, name, models.KeyOf(file), () => ClipCompiler.Compile(Encoding.UTF8.GetString(file.Bytes), file.Place, models));
                break;
            case ".sounds":
                var source = Encoding.UTF8.GetString(file.Bytes);
                // One source gives one part per sound. The extra key can stay empty, since the
                // sound's name and the file's hash are in the part's key already. If the names
                // cannot be read, there are no parts.
                foreach (var sound in Guarded(file, () => SoundCompiler.Names(source, file.Place)) ?? [])
                    Add(file, sound, "", () => SoundCompiler.Compile(source, file.Place, sound));
                break;
            default:
                Add(file, name);
                break;
        }
    }

    /// <summary>
    /// The key has to hold whatever besides the file's own bytes shapes the result, or a kept file
    /// would outlive a change. With no make, the bytes are copied and not worth keeping. A make
    /// that fails adds a problem and leaves an empty file.
    /// </summary>
    private void Add(SourceFile file, string name, string key = "", Func<byte[]>? make = null)
    {
        index.Add(file.Bundle, name, AssetKinds.Of(name).Type, file.Place);
        PlanOf(file.Bundle).Parts.Add(new BundlePart(name, file.Hash + key, () => Guarded(file, make ?? (() => file.Bytes)) ?? []) { IsSlow = make is not null });
    }

    private void AddShader(SourceFile file, string name)
    {
        // The includes are put in before hashing, so a change in a shared .glsl changes the key of
        // the shaders that use it. For an unknown include Attach gets null.
        var text = ShaderIncludes.Attach(TextOf(file), included => includes[included].Select(TextOf).FirstOrDefault());
        shaders[file.Name] = ShaderCheck.Run(text, file, problems);
        Add(file, name, Hashing.Of([text]), () => Encoding.UTF8.GetBytes(text));

        static string TextOf(SourceFile source) => new TextAsset("", source.Bytes).Text;
    }

    private void AddLand(SourceFile file)
    {
        var land = new LandCompiler(file, meshes);
        foreach (var (name, _) in land.Files)
            index.Add(file.Bundle, name, AssetKinds.Of(name).Type, file.Place);
        // One part makes all files of the land under one key, side by side; a file that fails
        // comes out empty.
        PlanOf(file.Bundle).Parts.Add(new BundlePart(land.Key, () => land.Files.AsParallel().Select(made => (made.Name, Guarded(file, made.Make) ?? []))) { IsSlow = true });
        // The templates that the land makes take the same way as written ones, so they are
        // indexed, linked and checked too. Place stays that of the .land file, which problems then
        // name.
        foreach (var (name, json) in land.Templates)
            AddFile(file with { Name = name + AssetKinds.Template, Extension = AssetKinds.Template, Bytes = Encoding.UTF8.GetBytes(json) });
    }

    private void AddTables(string bundle, List<SourceFile> files)
    {
        // Cuts the inner path off the full one: "/work/content/data/tables/a.csv" less
        // "tables/a.csv" leaves "/work/content/data/".
        var folder = files[0].Path[..^files[0].Inside.Length];
        var compiled = TableCompiler.Compile(folder);
        foreach (var fault in compiled.Faults)
            problems.Add($"{bundle}/{fault.File}:{fault.Row}: {fault.Column}: {fault.Message}");
        AddData("ConfData.bytes", compiled.Database);
        foreach (var (name, text) in compiled.Texts)
            AddData(name, Encoding.UTF8.GetBytes(text));
        // The game speaks the player's language already when it asks for the download. The tables' texts can wait for them.
        AddBuiltIn(GameConfig.LANGUAGES_FILE, compiled.Languages);
        foreach (var (name, text) in compiled.Texts.Where(static file => !file.Key.StartsWith("LangStr_", StringComparison.Ordinal)))
            AddBuiltIn(name, text);
        texts.AddRange(compiled.Texts.Values);
        // The bundle goes in front, so that a message from CheckWanted tells which tables asked.
        wanted.AddRange(compiled.Assets.Select(asset => asset with { AskedBy = $"{bundle}/{asset.AskedBy}" }));

        void AddData(string name, byte[] bytes)
        {
            index.Add(bundle, name, typeof(TextAsset), $"{bundle}/tables");
            PlanOf(bundle).Parts.Add(new BundlePart(name, Hashing.Of(bytes), () => bytes));
        }

        // These parts are not entered in the index: AddData has entered the texts' names for the
        // table bundle, and a second entry would be refused as ambiguous.
        void AddBuiltIn(string name, string text) =>
            PlanOf(BuiltIn).Parts.Add(new BundlePart(name, Hashing.Of([text]), () => Encoding.UTF8.GetBytes(text)));
    }

    private void AddSheets()
    {
        // Place is hashed along with content, so moving or renaming a picture makes the sheets
        // anew as well.
        foreach (var (bundle, files) in sprites)
            PlanOf(bundle).Parts.Add(new BundlePart($"sheets {artist.SharedKey} {Hashing.Of(files.Select(static f => f.Place + f.Hash))}", () => MakeSheets(files)) { IsSlow = true });
    }

    /// <summary>
    /// An iterator: nothing is drawn until the result is walked through.
    /// </summary>
    private IEnumerable<(string Name, byte[] Bytes)> MakeSheets(List<SourceFile> files)
    {
        // AsOrdered keeps the order of the files though they are drawn in parallel, so the packing
        // does not depend on which finishes first. Pictures that failed are null, and OfType drops
        // them.
        var pictures = files.AsParallel().AsOrdered()
            .Select(file => Guarded(file, () => artist.Draw(file))).OfType<SpritePicture>().ToList();
        // What would fill half a sheet by itself is better off alone.
        foreach (var large in pictures.Where(IsLarge))
            yield return (large.Name, Encode(large));
        pictures.RemoveAll(IsLarge);
        if (pictures.Count > 0)
            foreach (var file in SheetMaker.Make(pictures))
                yield return file;

        // One long side is enough; a side of exactly half a page still goes into a sheet.
        static bool IsLarge(SpritePicture picture) => picture.Width > SheetPacker.PageSize / 2 || picture.Height > SheetPacker.PageSize / 2;
    }

    /// <summary>Adds the files that name others, now that all names are known.</summary>
    private void AddLinked()
    {
        foreach (var file in linked)
            Guarded(file, () => AddLinked(file));
    }

    private void AddLinked(SourceFile file)
    {
        var (bytes, needs) = file.Extension is ".material" or ".mat" or ".asset" ? ReadAsset(file) : ReadTemplate(file);
        var plan = PlanOf(file.Bundle);
        // Resolve reports what is missing. An asset of the same bundle or of the built-in one
        // needs no dependency, as neither is another download to wait for.
        foreach (var need in needs)
            if (index.Resolve(need) is { } found && found.Bundle != file.Bundle && found.Bundle != BuiltIn)
            {
                plan.Dependencies.Add(found.Bundle);
                if (file.Bundle == BuiltIn)
                    problems.Add($"{need.Place}: \"{need.Name}\" is downloaded, which this may not wait for");
            }
        // The bytes are finished by now, so their hash serves as key: a template changes its key
        // when one nested in it changes its outcome.
        plan.Parts.Add(new BundlePart(file.Bundle == BuiltIn ? file.Inside : file.Name, Hashing.Of(bytes), () => bytes));
    }

    private (byte[], IEnumerable<AssetReference>) ReadAsset(SourceFile file)
    {
        var asset = new AssetFile(file.Name, file.Place, file.Bytes);
        // Read leaves the references in Needs and its complaints in Problems; the file itself goes
        // into the bundle unchanged.
        AssetKinds.Of(file.Name).Read(asset);
        asset.Problems.ForEach(problems.Add);
        if (file.Extension != ".asset")
            CheckMaterial(DataNode.Parse(file.Bytes, file.Place));
        return (file.Bytes, asset.Needs);
    }

    /// <summary>Refuses values that the material's shader does not know: the game would keep them and draw without them.</summary>
    private void CheckMaterial(DataNode material)
    {
        var name = material["shader"]?.Text ?? "";
        // The content's own shaders come before those that Shader.Find knows. Without a shader
        // there is nothing to compare with, so the check ends.
        if ((shaders.GetValueOrDefault(name) ?? Shader.Find(name)) is not { } shader)
            return;
        foreach (var (key, value) in material.Members)
            if (key is not ("shader" or "queue" or "keywords") && !shader.Defaults.Has(ShaderProperty.Number(key)))
                problems.Add($"{value.Place}: the shader \"{name}\" has no \"{key}\"");
    }

    private (byte[], IEnumerable<AssetReference>) ReadTemplate(SourceFile file)
    {
        // Both the expander and the compiler write their complaints into this one list.
        var found = new List<string>();
        var expander = new TemplateExpander(name => templates.TryGetValue(name, out var template) ? template.Data : null, found);
        var isScene = file.Extension == AssetKinds.Scene;
        var name = Path.GetFileNameWithoutExtension(file.Name);
        var data = Wording.MakeTranslatable(expander.Expand(isScene ? DataNode.Parse(file.Bytes, file.Place) : templates[name].Data));
        // Without a nested template, everything that is asked of its objects is missing too.
        Action<string> report = found.Count > 0 ? problems.Lack : problems.Add;
        // The way to report was chosen before this call, so it depends only on what the expansion
        // found, not on what compiling adds.
        var template = isScene ? TemplateCompiler.CompileScene(data, name, found) : TemplateCompiler.Compile(data, name, found);
        found.ForEach(report);
        if (!isScene)
            compiled[name] = (template, file.Place);
        // Taken after expansion, so the fonts also cover texts from nested templates.
        texts.Add(data.ToString());
        return (data.ToJson(), template.Assets);
    }

    private void AddFonts()
    {
        if (fonts.Count == 0)
            return;
        var characters = FontSource.Characters(texts);
        // The set of characters is part of the key, so a new letter in any collected text makes
        // the fonts anew even if the .font file is the same.
        var key = Hashing.Of(characters.Select(static c => $"{c:x}"));
        foreach (var file in fonts)
        {
            // A font that is not installed is told now, not after all pictures have been drawn.
            Guarded(file, () => FontSource.Faces(file));
            PlanOf(file.Bundle).Parts.Add(new BundlePart(Path.ChangeExtension(file.Name, ".ttc"), file.Hash + key, () => Guarded(file, () => FontSource.Make(file, characters)) ?? []) { IsSlow = true });
        }
    }

    private void CheckActs()
    {
        foreach (var file in acts)
            Guarded(file, () => new ActCheck(index, problems).Run(file));
    }

    /// <summary>Refuses what the game's data asks for and nobody has made.</summary>
    private void CheckWanted()
    {
        // A sprite may also be a whole texture, which the index accepts in its place. Kinds other
        // than these three pass unchecked.
        var missing = wanted.Where(asset => asset.Kind switch
        {
            "sprite" => index.Find(asset.Name, typeof(Sprite)) is null,
            "template" => index.Find(asset.Name, typeof(Template)) is null,
            "sound" => index.Find(asset.Name, typeof(StageObject)) is null,
            _ => false,
        });
        foreach (var asset in missing)
            problems.Lack($"{asset.AskedBy}: there is no {asset.Kind} \"{asset.Name}\"");
    }

    /// <summary>Checks that the templates have everything that the game's code and its scripts ask of them.</summary>
    private void CheckWidgets(string? scripts)
    {
        var code = new WidgetCode();
        code.Add(typeof(GameUIComponent).Assembly.Location);
        try
        {
            // Without scripts, only what the game's own assembly asks for is checked. A file that
            // is no assembly brings a warning, and the check below still runs.
            if (scripts is not null)
                code.Add(scripts);
        }
        catch (BadImageFormatException)
        {
            problems.Warn($"{scripts} is no assembly: what it asks of the templates is not checked");
        }

        new WidgetCheck(code, problems).Run(compiled);
    }

    private static byte[] Encode(SpritePicture picture) => SheetMaker.EncodePng(picture.Pixels, picture.Width, picture.Height);

    /// <summary>
    /// Lets an action use the same handling; the null is there only to fit the signature and is
    /// ignored.
    /// </summary>
    private void Guarded(SourceFile file, Action action) => Guarded<object>(file, () =>
    {
        action();
        return null!;
    });

    /// <summary>Turns whatever is wrong with a file into a problem that names it.</summary>
    private T? Guarded<T>(SourceFile file, Func<T> make) where T : class
    {
        try
        {
            return make();
        }
        catch (ContentException e)
        {
            problems.Add(e);
        }
        catch (AssetException e)
        {
            problems.Add(e.Message);
        }
        catch (Exception e)
        {
            problems.Add($"{file.Place}:1: {e.Message}");
        }
        return null;
    }
}
