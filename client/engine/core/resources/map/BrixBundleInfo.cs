namespace BrixEngine.Implement;

/// <summary>What is in a bundle, and what must be loaded before it.</summary>
public readonly record struct BrixBundleInfo(string Name, int Size, HashSet<string> Assets, bool CanForceRelease, HashSet<string> Dependencies);
