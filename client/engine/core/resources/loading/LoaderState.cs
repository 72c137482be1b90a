namespace BrixEngine.Implement;

/// <summary>How far a load is.</summary>
public enum LoaderState
{
    /// <summary>In the queue.</summary>
    Wait,

    /// <summary>Its turn has come, but the bundles that it needs are not there yet.</summary>
    Preload,
    Loading,
    Over,
}
