namespace BrixEngine.Implement;

/// <summary>Where a file comes from and what is in it.</summary>
public enum WWWType
{
    /// <summary>A bundle on this device.</summary>
    AssetBundle,

    /// <summary>A loose file on this device.</summary>
    File,

    /// <summary>A file on the content server.</summary>
    WWW,
}
