namespace Stage;

/// <summary>The kinds of assets by the extensions of their files. Files of other extensions are handed out as they are.</summary>
public static class AssetKinds
{
    /// <summary>Extension of templates in bundles; their names go without it.</summary>
    public const string Template = ".template";

    public const string Scene = ".scene";

    private static readonly AssetKind text = new(typeof(TextAsset), false, static file => Now(new TextAsset(file.Name, file.Bytes)));

    private static readonly Dictionary<string, AssetKind> byExtension = new(StringComparer.OrdinalIgnoreCase)
    {
        [Template] = new(typeof(Stage.Template), true, static file => ReadTemplate(file, TemplateCompiler.Compile)),
        [Scene] = new(typeof(Stage.Template), false, static file => ReadTemplate(file, TemplateCompiler.CompileScene)),
        [".shader"] = new(typeof(Shader), false, static file => () => Shader.Load(new TextAsset("", file.Bytes).Text, file.Source) ?? throw file.Refuse("is no shader")),
        [".material"] = new(typeof(Material), false, MaterialReader.Read),
        [".mat"] = new(typeof(Material), false, MaterialReader.Read),
        [".asset"] = new(typeof(DataAsset), false, DataAsset.Read),
    };

    static AssetKinds()
    {
        foreach (var extension in (string[])[".png", ".jpg", ".jpeg", ".gif", ".webp"])
            Register(extension, typeof(Texture), ReadPicture);
        foreach (var extension in (string[])[".wav", ".ogg", ".mp3"])
            Register(extension, typeof(SoundClip), static file => SoundClip.Decode(file.Bytes, file.Name));
        foreach (var extension in (string[])[".ttf", ".otf", ".ttc"])
            Register(extension, typeof(Font), ReadFont);
        Register(".model", typeof(Model), static file => Model.Read(file.Bytes, file.Name));
        Register(".mesh", typeof(Mesh), static file => MeshFile.Read(file.Bytes, file.Name));
        Register(".anim", typeof(AnimationClip), static file => AnimationClip.Read(file.Bytes, file.Name));
    }

    /// <summary>Makes files of an extension known as assets that need no others.</summary>
    /// <param name="read">Called on any thread; what it throws becomes the reason of the failure.</param>
    public static void Register(string extension, Type type, Func<AssetFile, StageObject> read, bool isBare = false) =>
        Register(extension, new AssetKind(type, isBare, file => Now(read(file))));

    public static void Register(string extension, AssetKind kind) => byExtension[extension] = kind;

    public static AssetKind Of(string file) => byExtension.GetValueOrDefault(Path.GetExtension(file), text);

    /// <summary>The name under which the asset in a file is asked for.</summary>
    public static string NameOf(string file) => Of(file).IsBare ? file[..^Path.GetExtension(file).Length] : file;

    private static Func<StageObject> Now(StageObject asset) => () => asset;

    private static Texture ReadPicture(AssetFile file) => Pictures.TryDecode(file.Bytes, file.Name, out var reason) ?? throw file.Refuse(reason);

    /// <summary>A collection has the bold letters behind the regular ones.</summary>
    private static Font ReadFont(AssetFile file)
    {
        var font = new Font(file.Bytes, file.Name);
        if (file.Bytes.AsSpan().StartsWith("ttcf"u8) && file.Bytes[11] > 1)
            font.Bold = new Font(file.Bytes, file.Name, 1);
        return font;
    }

    private static Func<StageObject> ReadTemplate(AssetFile file, Func<DataNode, string, List<string>, Template> compile)
    {
        var template = compile(DataNode.Parse(file.Bytes, file.Source), file.Name, file.Problems);
        file.Needs.AddRange(template.Assets);
        return () => template;
    }
}
