/*
 * Builds the GL program for a pass and a set of keyword bits on first request and keeps it in the
 * pass's own dictionary. Compile turns the bits into defines, compiles both stages and links them;
 * Link then ties the uniform blocks to fixed binding points and reads the remaining uniforms. If
 * any step fails, the messages are logged and the program of the Hidden/Broken shader is used
 * instead. The list of all programs holds each linked one once, for counting and deleting.
 */
using System.Text;
using System.Text.RegularExpressions;
using Silk.NET.OpenGL;

namespace Stage;

/// <summary>Compiles shaders, one program for each pass and set of keywords, when they are first drawn.</summary>
internal sealed partial class GlPrograms(GL gl)
{
    /// <summary>The keyword of skinned meshes; every shader has it.</summary>
    public const int Skinned = 1 << 30;

    /// <summary>The keyword of what a mask cuts; every shader has it.</summary>
    public const int Masked = 1 << 29;

    /// <summary>For skinned meshes whose third and fourth bones do not count: half the work a vertex.</summary>
    public const int TwoBones = 1 << 28;

    /// <summary>
    /// GlStream keeps room for this many matrices behind its last part; at 64 bytes each that is
    /// 16384 bytes.
    /// </summary>
    public const int MaxBones = 256;
    public const uint CameraBinding = 0;
    public const uint BoneBinding = 1;

    private readonly List<GlProgram> all = [];

    public int Count => all.Count;

    /// <summary>
    /// A pass that fails to compile stores the borrowed program under its own keywords too, so the
    /// failure is neither compiled nor logged again at each draw.
    /// </summary>
    public GlProgram Get(Shader shader, ShaderPass pass, int keywords) =>
        pass.Programs.TryGetValue(keywords, out var program) ? program : pass.Programs[keywords] = Compile(shader, pass, keywords);

    public void Free(GlProgram program)
    {
        // Several passes may hold the same borrowed program; Remove succeeds once, so it is
        // deleted once.
        if (all.Remove(program))
            gl.DeleteProgram(program.Id);
    }

    public void Dispose()
    {
        foreach (var program in all)
            gl.DeleteProgram(program.Id);
    }

    private GlProgram Compile(Shader shader, ShaderPass pass, int keywords)
    {
        var head = new StringBuilder("#version 330 core\n");
        // Bit i stands for the shader's keyword i: 5 defines the first and the third. The shader's
        // own keywords must stay below bit 28, where the built-in ones begin.
        for (var i = 0; i < shader.Keywords.Length; i++)
            if ((keywords >> i & 1) != 0)
                head.Append($"#define {shader.Keywords[i]}\n");
        if ((keywords & Skinned) != 0)
            head.Append("#define SKINNED\n");
        if ((keywords & TwoBones) != 0)
            head.Append("#define TWO_BONES\n");
        if ((keywords & Masked) != 0)
            head.Append("#define MASKED\n");

        // Zero stands for a failed stage, and each later step is skipped after one.
        var vertex = pass.Vertex == "" ? 0 : CompileStage(shader, ShaderType.VertexShader, $"{head}#define VERTEX\n#define varying out\n", pass.Vertex);
        var fragment = vertex == 0 ? 0 : CompileStage(shader, ShaderType.FragmentShader, $"{head}#define FRAGMENT\n#define varying in\n", pass.Fragment);
        var program = fragment == 0 ? null : Link(shader, pass, vertex, fragment);
        // A linked program keeps its attached shaders alive until it is deleted itself, and GL
        // ignores a zero here.
        gl.DeleteShader(vertex);
        gl.DeleteShader(fragment);
        if (program is not null)
            return program;
        var broken = Shader.Find("Hidden/Broken")!;
        // Without this check a failing fallback would call itself forever. The skinning bits are
        // passed on so that the replacement still follows the bones; the shader's own keywords
        // mean nothing to it.
        return shader == broken
            ? throw new InvalidOperationException("this machine cannot compile the simplest shader")
            : Get(broken, broken.Passes[0], keywords & (Skinned | TwoBones));
    }

    private uint CompileStage(Shader shader, ShaderType type, string head, string code)
    {
        var id = gl.CreateShader(type);
        // The version has to be the first line, so it leads the head. The line directive numbers
        // the prelude as source 1, by which Report knows it.
        gl.ShaderSource(id, $"{head}#line 1 1\n{BuiltInShaders.Prelude}\n{code}");
        gl.CompileShader(id);
        if (gl.GetShader(id, ShaderParameterName.CompileStatus) != 0)
            return id;
        Report(shader, gl.GetShaderInfoLog(id));
        gl.DeleteShader(id);
        return 0;
    }

    private GlProgram? Link(Shader shader, ShaderPass pass, uint vertex, uint fragment)
    {
        var id = gl.CreateProgram();
        gl.AttachShader(id, vertex);
        gl.AttachShader(id, fragment);
        gl.LinkProgram(id);
        if (gl.GetProgram(id, ProgramPropertyARB.LinkStatus) == 0)
        {
            Report(shader, gl.GetProgramInfoLog(id));
            gl.DeleteProgram(id);
            return null;
        }
        var program = new GlProgram(id, pass);
        all.Add(program);
        Bind(program, "CameraBlock", CameraBinding);
        Bind(program, "BoneBlock", BoneBinding);
        ReadUniforms(program);
        return program;
    }

    private void Bind(GlProgram program, string block, uint binding)
    {
        var index = gl.GetUniformBlockIndex(program.Id, block);
        // MaxValue is GL's invalid index: the program does not use the block.
        if (index != uint.MaxValue)
            gl.UniformBlockBinding(program.Id, index, binding);
    }

    private void ReadUniforms(GlProgram program)
    {
        // Uniform1 below writes to the program in use. This bypasses GlState, which does not learn
        // of the change.
        gl.UseProgram(program.Id);
        var uniforms = new List<GlUniform>();
        var units = 0;
        var count = (uint)gl.GetProgram(program.Id, ProgramPropertyARB.ActiveUniforms);
        for (var i = 0u; i < count; i++)
        {
            var name = gl.GetActiveUniform(program.Id, i, out _, out UniformType type);
            var location = gl.GetUniformLocation(program.Id, name);
            // Members of uniform blocks are listed as active but have no location.
            if (location < 0)
                continue;
            if (name == "World")
                program.World = location;
            else if (name == "Tint")
                program.Tint = location;
            else
            {
                // NaN equals no number, so no real value can pass for the one already set.
                var uniform = new GlUniform { Property = ShaderProperty.Number(name), Location = location, Type = type, Last = new(float.NaN) };
                if (GlProgram.IsTexture(type))
                {
                    // Samplers get units 0, 1, 2 in the order they are listed. The program
                    // remembers them, so this is set once.
                    uniform.Unit = units++;
                    gl.Uniform1(location, uniform.Unit);
                }
                uniforms.Add(uniform);
            }
        }
        program.Uniforms = [.. uniforms];
    }

    /// <summary>Logs the compiler's messages with the shader's file and line.</summary>
    private static void Report(Shader shader, string messages)
    {
        foreach (var message in messages.Split('\n', StringSplitOptions.RemoveEmptyEntries))
        {
            var place = PlaceInMessage().Match(message);
            var (included, line) = Math.DivRem(place.Success ? int.Parse(place.Groups["line"].Value) : 0, Shader.LinesAFile);
            var file = place.Groups["source"].Value == "1" ? "prelude.glsl" : shader.Includes.ElementAtOrDefault(included - 1) ?? shader.File;
            Log.Error(place.Success ? $"{file}:{line}: {message[place.Length..].Trim()}" : $"{shader.File}: {message.Trim()}");
        }
    }

    /// <summary>"0:12(3): error: …" with Mesa, "0(12) : error …" and "ERROR: 0:12: …" elsewhere.</summary>
    [GeneratedRegex(@"^(ERROR: )?(?<source>\d+)[:(](?<line>\d+)(\(\d+\))?\)?\s*:?")]
    private static partial Regex PlaceInMessage();
}
