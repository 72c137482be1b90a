namespace Plotmere;

/// <summary>A part of the map that can be found by its name.</summary>
public interface ITmxElement
{
    string? Name { get; }
}
