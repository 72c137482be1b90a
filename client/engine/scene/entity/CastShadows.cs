namespace BrixEngine;

/// <summary>Whether the renderers of an entity cast shadows.</summary>
public enum CastShadows
{
    /// <summary>As the template has it.</summary>
    Default = 0,
    Yes = 1,
    No = 2,
}
