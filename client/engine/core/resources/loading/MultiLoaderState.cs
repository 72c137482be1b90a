namespace BrixEngine.Implement;

/// <summary>How far a <see cref="ResourceLoader"/> is with its file.</summary>
public enum MultiLoaderState
{
    None = 0,

    /// <summary>Its turn has come, but the bundles that it needs are not there yet.</summary>
    Preload = 1,
    Load = 2,
    Done = 3,
}
