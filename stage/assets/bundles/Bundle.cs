namespace Stage;

/// <summary>An archive of assets. What is loaded from it lives until it is unloaded, with the bundle or by itself.</summary>
/// <remarks>
/// A zip archive. A template is asked for without its extension, everything else by its file's name.
/// A sprite's name may go without the extension where nothing else has that name. "cow@walk" is the clip "walk" of the model "cow".
/// </remarks>
public sealed class Bundle : StageObject
{
    private static readonly AssetKind sheetSprite = new(typeof(Sprite), false, static file => throw file.Refuse("is read from its sheet"));

    private static readonly AssetKind clip = new(typeof(AnimationClip), true, static file => throw file.Refuse("is read with its model"));

    private readonly BundleArchive archive;
    private readonly Dictionary<string, BundleEntry> entries = new(StringComparer.OrdinalIgnoreCase);
    private readonly ILookup<string, BundleEntry> byStem;
    private readonly Dictionary<(string Name, bool AsSprite), AssetLoad> loads = [];

    private Bundle(Stream stream, string name)
    {
        Name = name;
        archive = new BundleArchive(stream, name);
        foreach (var file in archive.Files)
            if (file.EndsWith(SpriteSheet.Extension, StringComparison.Ordinal))
                AddSheet(SpriteSheet.Read(archive.Read(file), $"{name}/{file}"));
            else if (!file.EndsWith('/'))
                entries.TryAdd(AssetKinds.NameOf(file), new BundleEntry(AssetKinds.NameOf(file), file, AssetKinds.Of(file)));
        byStem = entries.Values.ToLookup(static e => Path.ChangeExtension(e.Name, null), StringComparer.OrdinalIgnoreCase);
    }

    public override string Name { get; set; }

    /// <summary>Whether assets can still be loaded from it.</summary>
    public bool IsOpen { get; private set; } = true;

    public IEnumerable<string> AssetNames => entries.Keys;

    /// <summary>Opens a bundle's file. The request's result is null when it is damaged.</summary>
    /// <param name="name">Its name in messages; the file's name unless given.</param>
    public static Request<Bundle> Open(string path, string? name = null) =>
        Open(() => File.OpenRead(path), name ?? Path.GetFileName(path));

    public static Request<Bundle> Open(byte[] bytes, string name) => Open(() => new MemoryStream(bytes, writable: false), name);

    /// <summary>Opens a bundle before the call returns: for the few things that are needed at once.</summary>
    /// <exception cref="AssetException">The file is missing or damaged.</exception>
    public static Bundle OpenNow(string path, string? name = null)
    {
        var bundle = Make(() => File.OpenRead(path), name ?? Path.GetFileName(path));
        Assets.Add(bundle);
        return bundle;
    }

    /// <summary>Whether these are a bundle's bytes, all of them. If not, the log tells what is wrong.</summary>
    public static bool IsWhole(byte[] bytes, string name)
    {
        try
        {
            DestroyNow(Make(() => new MemoryStream(bytes, writable: false), name));
            return true;
        }
        catch (AssetException e)
        {
            Log.Warn(e.Message);
            return false;
        }
    }

    public bool Contains(string asset) => Find(asset, null) is not null;

    /// <summary>Loads an asset and all that it needs, from this and from other open bundles.</summary>
    /// <param name="type">What it shall be; a picture, for example, can be a texture or a sprite. Null takes it as it is.</param>
    public Request<StageObject> Load(string asset, Type? type = null) => Assets.Load(this, asset, type, inline: false).Request;

    /// <summary>Loads an asset before the call returns.</summary>
    public StageObject? LoadNow(string asset, Type? type = null) => Assets.Load(this, asset, type, inline: true).Request.Result;

    /// <summary>Closes the bundle. The assets loaded from it live on, or go too.</summary>
    public void Unload(bool withAssets)
    {
        if (withAssets)
            foreach (var load in loads.Values)
                Destroy(load.Request.Result);
        DestroyNow(this);
    }

    protected internal override void Free()
    {
        IsOpen = false;
        Assets.Remove(this);
        loads.Clear();
        archive.Dispose();
    }

    internal BundleEntry? Find(string asset, Type? type)
    {
        if (entries.GetValueOrDefault(asset) is { } entry && Fits(entry, type))
            return entry;
        foreach (var candidate in byStem[asset])
            if (Fits(candidate, type))
                return candidate;
        return asset.IndexOf('@') is > 0 and var at && entries.GetValueOrDefault(asset[..at] + ".model") is { } model
            ? new BundleEntry(asset, model.File, clip, Clip: asset[(at + 1)..]) : null;
    }

    /// <summary>The load that is under way or done for the entry; a new one when there is none or its asset is gone.</summary>
    internal AssetLoad LoadOf(BundleEntry entry, Type? type, out bool isNew)
    {
        var asSprite = type == typeof(Sprite) || entry.InSheet is not null;
        var isAlive = loads.TryGetValue((entry.Name, asSprite), out var load) && (!load.Request.IsDone || load.Request.Result);
        isNew = !isAlive;
        return isAlive ? load! : loads[(entry.Name, asSprite)] = new AssetLoad(this, entry, asSprite);
    }

    internal byte[] Read(string file) => archive.Read(file);

    private static Request<Bundle> Open(Func<Stream> open, string name)
    {
        var request = new Request<Bundle>();
        Tasks.Start(() =>
        {
            try
            {
                var bundle = Make(open, name);
                Tasks.Post(() =>
                {
                    Assets.Add(bundle);
                    request.Finish(bundle);
                });
            }
            catch (Exception e)
            {
                Log.Error(e.Message);
                Tasks.Post(() => request.Finish(null, e.Message));
            }
        });
        return request;
    }

    private static Bundle Make(Func<Stream> open, string name)
    {
        try
        {
            return new Bundle(open(), name);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            throw new AssetException(name, e.Message, e);
        }
    }

    private static bool Fits(BundleEntry entry, Type? type) =>
        type is null || type.IsAssignableFrom(entry.Kind.Type) || type == typeof(Sprite) && entry.Kind.Type == typeof(Texture);

    private void AddSheet(SpriteSheet sheet)
    {
        entries[sheet.Picture] = new BundleEntry(sheet.Picture, sheet.Picture, new AssetKind(typeof(SheetTexture), false, file =>
        {
            var picture = Pictures.TryDecode(file.Bytes, file.Name, out var reason) ?? throw file.Refuse(reason);
            return () => new SheetTexture(picture) { HasMipmaps = sheet.HasMipmaps };
        }));
        foreach (var (name, place) in sheet.Sprites)
            entries[name] = new BundleEntry(name, sheet.Picture, sheetSprite, place);
    }
}
