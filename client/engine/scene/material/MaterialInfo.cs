namespace BrixEngine;

/// <summary>An effect on the single renderers of an actor: one more material, or another shader for those that are there.</summary>
[BrixGame.ForScripts]
public struct MaterialInfo
{
    /// <summary>Unique on a renderer.</summary>
    public string? name;

    public string? newShaderName;

    /// <summary>The shader that is exchanged, where the effect replaces one.</summary>
    public string? sourceShaderName;

    public List<string>? properties;

    /// <summary>One for each property: a float, an int, a colour, a vector of four, a matrix or a texture.</summary>
    public List<object>? values;
}
