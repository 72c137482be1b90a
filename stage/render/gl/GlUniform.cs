using System.Numerics;
using Silk.NET.OpenGL;

namespace Stage;

/// <summary>A value that a compiled program asks for, and what it was given last.</summary>
internal struct GlUniform
{
    public int Property;
    public int Location;
    public UniformType Type;

    /// <summary>For textures, the unit that the program looks at.</summary>
    public int Unit;

    public Vector4 Last;
}
