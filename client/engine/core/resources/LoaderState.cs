namespace BrixEngine.Implement;

/// <summary>How far a load is.</summary>
public enum LoaderState
{
    None,

    /// <summary>In the queue.</summary>
    Wait,

    /// <summary>Waiting for the bundles that it needs.</summary>
    Preload,
    Loading,
    Over,
}
