namespace BrixEngine.Implement;

/// <summary>How dearly the cache keeps a bundle when memory runs short.</summary>
public enum ReleasePriority
{
    Default = 0,

    /// <summary>Its assets stay.</summary>
    SaveAsset = 1,

    /// <summary>Its assets and its open file stay.</summary>
    SaveBundle = 2,
}
