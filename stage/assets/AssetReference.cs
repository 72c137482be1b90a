namespace Stage;

/// <summary>An asset that a template or another asset names.</summary>
public sealed class AssetReference(string name, Type type, string place)
{
    /// <summary>As written: bare for a template, with its extension for all others.</summary>
    public string Name { get; } = name;

    /// <summary>What the place that names it can take.</summary>
    public Type Type { get; } = type;

    /// <summary>File and line of the name.</summary>
    public string Place { get; } = place;

    /// <summary>The asset itself once it is there.</summary>
    public StageObject? Asset { get; set; }
}
