namespace BrixEngine.Implement;

/// <summary>What became of a request for a bundle.</summary>
public enum ResourceState
{
    /// <summary>There is no such bundle, and nobody will be called.</summary>
    Failed = 0,
    Wait = 3,
    OK = 4,
}
