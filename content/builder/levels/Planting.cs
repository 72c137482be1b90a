using System.Numerics;

namespace Builder.Levels;

/// <summary>A line of a land that puts things on it.</summary>
/// <param name="Kind">"put", "row", "scatter" or "sow".</param>
/// <param name="Mesh">The name of the thing's mesh, without extension.</param>
internal sealed record Planting(string Kind, string Mesh, SourceLine Line)
{
    /// <summary>The places, the line or the outline.</summary>
    public List<Vector2> Points { get; set; } = [];

    /// <summary>How many are scattered or sown.</summary>
    public int Count { get; set; }

    /// <summary>Degrees; null leaves it to chance, or to the row.</summary>
    public float? Turn { get; set; }

    public float MinScale { get; set; } = 1;

    public float MaxScale { get; set; } = 1;

    /// <summary>The step of a row; how far scattered things keep from others.</summary>
    public float Apart { get; set; } = 1;

    public int Lod { get; set; }

    /// <summary>Whether one can walk through it.</summary>
    public bool IsOpen { get; set; }

    /// <summary>Whether it comes in patches.</summary>
    public bool InDrifts { get; set; }

    /// <summary>The template that gathers it in place of its chunk.</summary>
    public string? Group { get; set; }

    /// <summary>Sown things are joined to one mesh for each chunk, throw no shadow and are in nobody's way.</summary>
    public bool IsSown => Kind == "sow";
}
