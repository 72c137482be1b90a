namespace BrixEngine.Implement;

/// <summary>Where a load stands with the <see cref="BrixLoaderMgr"/>.</summary>
public enum LoaderState
{
    None = 0,

    /// <summary>In the queue.</summary>
    Wait = 1,
    Loading = 2,
    Over = 3,
}
