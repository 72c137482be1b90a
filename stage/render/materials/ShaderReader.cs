using System.Globalization;
using System.Numerics;
using System.Text;

namespace Stage;

/// <summary>Reads the text format of shaders.</summary>
/// <remarks>
/// Sections begin with a line in brackets; the code is GLSL 3.30 without a version line.
/// <code>
/// [shader Farm/Water]        one a file; the name that <see cref="Shader.Find"/> knows
/// queue = 3000               2000 solid, 3000 see-through (the default)
/// keywords = FOG RAIN        switches that the code asks for with #ifdef
/// batch = no                 for code that needs World, the object's own space
/// tag RenderType = Opaque    for cameras that replace the shaders of one kind
/// _MainTex = white           properties with their start values: white, black, grey or clear for a texture,
/// _Speed = 0.5               one to four numbers for float and vec2 to vec4; each is declared as a uniform
/// property glow = 1          a property whose name does not begin with _
/// #include "level.glsl"      anywhere: that file's lines, once a stage; see <see cref="ShaderIncludes"/>
/// [shared]                   code for both stages of all passes; "varying" passes a value from vertex to fragment
/// [pass outline]             as many as wanted, drawn in this order; the name may be left out
/// blend = alpha              none, alpha, add, multiply, screen
/// cull = none                back, front, none
/// depth = test               write, test, off, once
/// color = no                 writes depth alone
/// [vertex]                   writes gl_Position
/// [fragment]                 writes pixel, its colour multiplied by its alpha
/// </code>
/// prelude.glsl lists what the code finds ready: the mesh's values, the camera, helpers for light and fog.
/// </remarks>
internal sealed class ShaderReader
{
    private static readonly Dictionary<string, Texture> startTextures = new()
    {
        ["white"] = Texture.White,
        ["black"] = new Texture(1, 1, [0, 0, 0, 255], "black"),
        ["grey"] = new Texture(1, 1, [128, 128, 128, 255], "grey"),
        ["clear"] = new Texture(1, 1, [0, 0, 0, 0], "clear"),
    };

    private readonly string file;
    private readonly StringBuilder uniforms = new();
    private readonly StringBuilder shared = new();
    private readonly List<(ShaderPass Pass, StringBuilder Vertex, StringBuilder Fragment)> passes = [];
    private readonly OrderedDictionary<string, string> files;
    private readonly HashSet<(StringBuilder? Code, string File)> included = [];
    private Shader? shader;
    private StringBuilder? code;
    private string section = "";
    private int lineNumber;

    /// <summary>The file that is being read: 0 is the shader's own, the included ones follow.</summary>
    private int source;

    private ShaderReader(string file, OrderedDictionary<string, string> files) => (this.file, this.files) = (file, files);

    /// <summary>The shader in the text, or null when not even its name can be read.</summary>
    public static Shader? Read(string text, string file)
    {
        var (own, files) = ShaderIncludes.Detach(text);
        var reader = new ShaderReader(file, files);
        try
        {
            reader.ReadLines(own);
        }
        catch (FormatException e)
        {
            Log.Error($"{(reader.source == 0 ? file : files.GetAt(reader.source - 1).Key)}:{reader.lineNumber}: {e.Message}");
            return reader.Finish(isWhole: false);
        }
        return reader.Finish(isWhole: true);
    }

    private void ReadLines(string text)
    {
        foreach (var line in text.AsSpan().EnumerateLines())
        {
            lineNumber++;
            var trimmed = line.Trim();
            if (line.StartsWith('[') && trimmed.EndsWith(']'))
            {
                (section, var title) = Split(trimmed[1..^1], ' ');
                Open(section, title);
            }
            else if (ShaderIncludes.NameIn(line) is { } name)
                Include(name);
            else if (code is not null)
                code.Append(line).Append('\n');
            else if (!trimmed.IsEmpty && !trimmed.StartsWith("//"))
                ReadSetting(trimmed);
        }
    }

    private void ReadSetting(ReadOnlySpan<char> line)
    {
        var (key, value) = Split(line, '=');
        if (section == "pass")
            SetState(passes[^1].Pass, key, value);
        else if (shader is null)
            throw new FormatException("expected [shader NAME]");
        else if (Split(key, ' ') is ("tag", not "" and var tag))
            shader.Tags[tag] = value;
        else
            SetValue(shader, key, value);
    }

    private void Include(string name)
    {
        if (!files.TryGetValue(name, out var text, out var index))
            throw new FormatException($"there is no file \"{name}\" to include");
        var outer = (source, lineNumber);
        if (!included.Contains((shared, name)) && included.Add((code, name)))
        {
            (source, lineNumber) = (index + 1, 0);
            MarkLine();
            ReadLines(text);
        }
        (source, lineNumber) = outer;
        MarkLine();
    }

    /// <summary>So that the compiler's messages count the lines of the file.</summary>
    private void MarkLine() => code?.Append($"#line {source * Shader.LinesAFile + lineNumber + 1} 0\n");

    private Shader? Finish(bool isWhole)
    {
        if (shader is null)
        {
            if (isWhole)
                Log.Error($"{file}:1: expected [shader NAME]");
            return null;
        }
        if (isWhole && passes.Count == 0)
        {
            Log.Error($"{file}:{lineNumber}: the shader has no [pass]");
            isWhole = false;
        }
        if (isWhole)
            foreach (var (pass, vertex, fragment) in passes)
            {
                pass.Vertex = $"{uniforms}{shared}{vertex}";
                pass.Fragment = $"{uniforms}{shared}{fragment}";
                shader.Passes.Add(pass);
                shader.WritesDepth |= pass.Depth >= DepthMode.Write;
            }
        else
            shader.Passes.Add(new ShaderPass());
        Shader.Register(shader);
        return shader;
    }

    private void Open(string kind, string name)
    {
        code = null;
        if (kind == "shader")
        {
            if (shader is not null)
                throw new FormatException("a file holds one shader");
            if (name == "")
                throw new FormatException("the shader has no name");
            shader = new Shader(name) { File = file, Includes = [.. files.Keys] };
            return;
        }
        if (shader is null)
            throw new FormatException("expected [shader NAME] first");
        if (kind == "pass")
        {
            passes.Add((new ShaderPass(), new StringBuilder(), new StringBuilder()));
            return;
        }
        if (kind is "vertex" or "fragment" && passes.Count == 0)
            throw new FormatException($"expected [pass] before [{kind}]");
        code = kind switch
        {
            "shared" => shared,
            "vertex" => passes[^1].Vertex,
            "fragment" => passes[^1].Fragment,
            _ => throw new FormatException($"[{kind}] is unknown: shader, shared, pass, vertex or fragment"),
        };
        MarkLine();
    }

    private void SetValue(Shader target, string key, string value)
    {
        switch (key)
        {
            case "queue":
                target.Queue = (int)Numbers(value)[0];
                return;
            case "keywords":
                target.Keywords = [.. target.Keywords.Union(value.Split(' ', StringSplitOptions.RemoveEmptyEntries))];
                return;
            case "batch":
                target.Batches = YesOrNo(value);
                return;
        }
        if (Split(key, ' ') is ("property", not "" and var name))
            key = name;
        else if (!key.StartsWith('_'))
            throw new FormatException($"\"{key}\" is unknown: queue, keywords, batch or a property, which begins with _ or follows the word \"property\"");
        var property = ShaderProperty.Number(key);
        if (startTextures.TryGetValue(value, out var texture))
        {
            target.Defaults.Set(property, texture);
            uniforms.Append($"uniform sampler2D {key};\n");
            return;
        }
        var numbers = Numbers(value);
        var type = numbers.Length == 1 ? "float" : $"vec{numbers.Length}";
        Array.Resize(ref numbers, 4);
        target.Defaults.Set(property, new Vector4(numbers));
        uniforms.Append($"uniform {type} {key};\n");
    }

    private static void SetState(ShaderPass pass, string key, string value)
    {
        switch (key)
        {
            case "blend":
                pass.Blend = Choice<BlendMode>(value);
                break;
            case "cull":
                pass.Cull = Choice<CullMode>(value);
                break;
            case "depth":
                pass.Depth = Choice<DepthMode>(value);
                break;
            case "color":
                pass.WritesColor = YesOrNo(value);
                break;
            default:
                throw new FormatException($"\"{key}\" is unknown: blend, cull, depth or color");
        }
    }

    private static T Choice<T>(string value) where T : struct, Enum =>
        Enum.TryParse<T>(value, ignoreCase: true, out var choice) && !char.IsAsciiDigit(value[0])
            ? choice
            : throw new FormatException($"\"{value}\" is none of {string.Join(", ", Enum.GetNames<T>()).ToLowerInvariant()}");

    private static bool YesOrNo(string value) => value switch
    {
        "yes" => true,
        "no" => false,
        _ => throw new FormatException($"\"{value}\" is neither yes nor no"),
    };

    private static float[] Numbers(string value)
    {
        var parts = value.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var numbers = new float[parts.Length];
        for (var i = 0; i < parts.Length; i++)
            if (!float.TryParse(parts[i], NumberStyles.Float, CultureInfo.InvariantCulture, out numbers[i]))
                throw new FormatException($"\"{value}\" is neither a texture (white, black, grey, clear) nor numbers");
        return numbers.Length is >= 1 and <= 4 ? numbers : throw new FormatException("expected one to four numbers");
    }

    private static (string Key, string Value) Split(ReadOnlySpan<char> line, char separator)
    {
        var at = line.IndexOf(separator);
        if (at >= 0)
            return (line[..at].Trim().ToString(), line[(at + 1)..].Trim().ToString());
        return separator == '=' ? throw new FormatException("expected NAME = VALUE") : (line.ToString(), "");
    }
}
