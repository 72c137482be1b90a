namespace Stage;

/// <summary>How surfaces are drawn: passes with their programs and fixed state, found by name.</summary>
/// <remarks>Written in a small text format, see <see cref="ShaderReader"/>.</remarks>
public sealed class Shader : StageObject
{
    /// <summary>The compiler counts the lines of the first included file from here on, and so on: not every driver tells files apart.</summary>
    internal const int LinesAFile = 10_000;

    private static readonly Dictionary<string, Shader> all = [];
    private readonly string name;

    static Shader() => BuiltInShaders.Load();

    internal Shader(string name) => this.name = name;

    /// <summary>Values for all shaders; materials that have a value of their own keep it.</summary>
    public static ShaderValues Globals { get; } = new();

    public override string Name => name;

    /// <summary>Start values of the properties; a property counts as known to the shader when it stands here.</summary>
    public ShaderValues Defaults { get; } = new();

    /// <summary>Materials with a lower queue draw first within one sorting order: 2000 solid, 3000 see-through.</summary>
    public int Queue { get; internal set; } = 3000;

    /// <summary>What kind of shader it is, for a <see cref="Replacement"/> to choose by.</summary>
    internal Dictionary<string, string> Tags { get; } = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>Whether it could be read; one that could not draws in loud pink.</summary>
    public bool IsSupported => Passes is [{ Vertex: not "" }, ..];

    /// <summary>The file that it was read from, for messages.</summary>
    internal string File { get; init; } = "";

    internal string[] Includes { get; init; } = [];

    internal List<ShaderPass> Passes { get; } = [];

    /// <summary>The keywords that make a difference to this shader.</summary>
    internal string[] Keywords { get; set; } = [];

    /// <summary>Whether small meshes may be joined into one draw; not where the code uses the object's own space.</summary>
    internal bool Batches { get; set; } = true;

    /// <summary>Whether what it draws hides what lies behind it.</summary>
    internal bool WritesDepth { get; set; }

    /// <summary>The shader of that name; null when there is none.</summary>
    public static Shader? Find(string name) => all.GetValueOrDefault(name) is { IsDestroyed: false } shader ? shader : null;

    /// <summary>Reads shaders from a text and makes them known by their names. Faults are logged with file and line; a broken shader draws in loud pink.</summary>
    public static Shader? Load(string text, string file) => ShaderReader.Read(text, file);

    /// <summary>Switches a keyword on or off for all materials.</summary>
    public static void SetKeyword(string keyword, bool on) => GlobalKeywords.Set(keyword, on);

    internal static void Register(Shader shader) => all[shader.name] = shader;

    protected internal override void Free()
    {
        foreach (var pass in Passes)
        {
            foreach (var program in pass.Programs.Values)
                if (program.Pass == pass)
                    GpuBin.Programs.Enqueue(program);
            pass.Programs.Clear();
        }
    }

    /// <summary>A shader that nobody holds any more leaves the graphics card too.</summary>
    ~Shader() => Free();
}
