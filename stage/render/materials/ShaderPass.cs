namespace Stage;

/// <summary>One pass of a shader: its code and how it joins the picture.</summary>
internal sealed class ShaderPass
{
    public BlendMode Blend { get; set; }

    public CullMode Cull { get; set; } = CullMode.Back;

    public DepthMode Depth { get; set; } = DepthMode.Write;

    /// <summary>Whether red, green, blue and alpha are written.</summary>
    public bool WritesColor { get; set; } = true;

    /// <summary>GLSL with line marks, one text a stage.</summary>
    public string Vertex { get; set; } = "";

    public string Fragment { get; set; } = "";

    /// <summary>The compiled programs by their keywords (a bit each, as the shader lists them); the renderer's business.</summary>
    internal readonly Dictionary<int, GlProgram> Programs = [];
}
