namespace Stage;

/// <summary>How surfaces are drawn: passes with their programs and fixed state, found by name.</summary>
public sealed class Shader : StageObject
{
    private static readonly Dictionary<string, Shader> all = [];
    private readonly string name;

    internal Shader(string name) => this.name = name;

    public override string Name => name;

    /// <summary>Start values of the properties; a property counts as known to the shader when it stands here.</summary>
    public ShaderValues Defaults { get; } = new();

    /// <summary>Materials with a lower queue draw first within one sorting order: 2000 solid, 3000 see-through.</summary>
    public int Queue { get; internal set; } = 3000;

    /// <summary>The shader of that name; null when there is none.</summary>
    public static Shader? Find(string name) => all.GetValueOrDefault(name);

    internal static void Register(Shader shader) => all[shader.name] = shader;
}
