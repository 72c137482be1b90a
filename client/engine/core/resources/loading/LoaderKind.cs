namespace BrixEngine.Implement;

/// <summary>Where a load comes from.</summary>
public enum LoaderKind
{
    /// <summary>A bundle on this device.</summary>
    Bundle,

    /// <summary>A loose file on this device.</summary>
    File,

    /// <summary>A file on the content server.</summary>
    Web,
}
