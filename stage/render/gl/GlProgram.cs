using Silk.NET.OpenGL;

namespace Stage;

/// <summary>One compiled variant of a pass.</summary>
internal sealed class GlProgram(uint id, ShaderPass pass)
{
    public readonly uint Id = id;

    /// <summary>The pass that it was made of; broken ones borrow the program of another.</summary>
    public readonly ShaderPass Pass = pass;

    public int World = -1;
    public int Tint = -1;
    public GlUniform[] Uniforms = [];

    /// <summary>Whether the uniforms World and Tint stand at "no change".</summary>
    public bool IsPlain;

    public static bool IsTexture(UniformType type) => type is UniformType.Sampler2D or UniformType.SamplerCube;
}
