namespace Builder.Bundles;

/// <summary>One or more files of a bundle that are made together.</summary>
/// <param name="Key">Changes when the files would.</param>
internal sealed record BundlePart(string Key, Func<IEnumerable<(string Name, byte[] Bytes)>> Make)
{
    /// <summary>Whether it takes so long that its files are worth keeping.</summary>
    public bool IsSlow { get; init; }

    public BundlePart(string name, string key, Func<byte[]> make) : this($"{name} {key}", () => [(name, make())]) { }
}
