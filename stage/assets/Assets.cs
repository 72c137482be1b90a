namespace Stage;

/// <summary>The assets of all open bundles.</summary>
public static class Assets
{
    private static readonly List<Bundle> open = [];

    public static IReadOnlyList<Bundle> OpenBundles => open;

    /// <summary>Loads an asset from whichever open bundle has it.</summary>
    /// <param name="type">What it shall be; null takes it as it is.</param>
    public static Request<StageObject> Load(string name, Type? type = null) => Load(null, name, type, inline: false).Request;

    /// <summary>Takes one asset out of memory. A sprite's picture goes with the last of its sprites.</summary>
    public static void Unload(StageObject? asset)
    {
        if (!asset)
            return;
        if (asset is Sprite { Texture: SheetTexture sheet })
        {
            if (--sheet.SpriteCount <= 0)
                StageObject.Destroy(sheet);
        }
        else if (asset is Sprite sprite)
            StageObject.Destroy(sprite.Texture);
        else if (asset is SheetTexture { SpriteCount: > 0 })
            return;
        StageObject.Destroy(asset);
    }

    /// <summary>Takes out of memory whatever came from bundles closed since, and is used by nothing any more.</summary>
    public static void UnloadUnused()
    {
        GC.Collect();
        GC.WaitForPendingFinalizers();
    }

    internal static void Add(Bundle bundle) => open.Add(bundle);

    internal static void Remove(Bundle bundle) => open.Remove(bundle);

    /// <summary>Closes all bundles, with their assets.</summary>
    internal static void Clear()
    {
        while (open.Count > 0)
            open[^1].Unload(withAssets: true);
    }

    /// <param name="first">The bundle that is asked before the others.</param>
    /// <param name="place">Who asks, for the message when there is no such asset.</param>
    internal static AssetLoad Load(Bundle? first, string name, Type? type, bool inline, string? place = null)
    {
        if (Find(first, name, type) is not var (bundle, entry))
        {
            var missing = new AssetLoad(null!, new BundleEntry(name, name, new AssetKind(type ?? typeof(StageObject), false, null!)), asSprite: false);
            missing.Fail($"{place ?? first?.Name ?? "assets"}: there is no {(type is null ? "asset" : type.Name.ToLowerInvariant())} \"{name}\"");
            return missing;
        }
        var load = bundle.LoadOf(entry, type, out var isNew);
        if (inline && !load.Request.IsDone)
            load.RunNow();
        else if (isNew)
            load.Start();
        return load;
    }

    private static (Bundle, BundleEntry)? Find(Bundle? first, string name, Type? type)
    {
        if (first is { IsOpen: true } && first.Find(name, type) is { } own)
            return (first, own);
        foreach (var bundle in open)
            if (bundle.Find(name, type) is { } found)
                return (bundle, found);
        return BuiltIn.IsInstalled && BuiltIn.Bundle?.Find(name, type) is { } builtIn ? (BuiltIn.Bundle, builtIn) : null;
    }
}
