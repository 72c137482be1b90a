using Stage;

namespace Builder.Bundles;

/// <summary>Every asset of the game by name, with its bundle.</summary>
internal sealed class AssetIndex(Problems problems)
{
    private readonly Dictionary<string, Entry> entries = new(StringComparer.OrdinalIgnoreCase);
    private ILookup<string, Entry>? byStem;

    public IEnumerable<Entry> All => entries.Values;

    /// <summary>Enters an asset; a name that two assets could mean is refused.</summary>
    /// <param name="file">The name of its file in the bundle.</param>
    public void Add(string bundle, string file, Type type, string place) => Add(new Entry(AssetKinds.NameOf(file), bundle, type, place));

    /// <summary>Enters a clip of a model.</summary>
    public void AddClip(string bundle, string name, string place) => Add(new Entry(name, bundle, typeof(AnimationClip), place));

    private void Add(Entry entry)
    {
        if (!entries.TryAdd(entry.Name, entry))
            problems.Add($"{entry.Place}:1: \"{entry.Name}\" could also mean {entries[entry.Name].Place}");
    }

    /// <summary>The asset that a place means which takes a type; null when there is none.</summary>
    public Entry? Find(string name, Type type)
    {
        if (entries.TryGetValue(name, out var entry) && Fits(entry.Type, type))
            return entry;
        byStem ??= entries.Values.ToLookup(static e => Path.ChangeExtension(e.Name, null), StringComparer.OrdinalIgnoreCase);
        return byStem[name].FirstOrDefault(e => Fits(e.Type, type));
    }

    /// <summary>Finds what an asset names; a missing one is a problem.</summary>
    public Entry? Resolve(AssetReference reference)
    {
        if (Find(reference.Name, reference.Type) is { } found)
            return found;
        problems.Lack(reference.Type == typeof(Texture) && Find(reference.Name, typeof(Sprite)) is { } sprite
            ? $"{reference.Place}: \"{reference.Name}\" lies in a sheet with others; move {sprite.Place} to a folder \"textures\" to have it whole"
            : $"{reference.Place}: there is no {reference.Type.Name.ToLowerInvariant()} \"{reference.Name}\"");
        return null;
    }

    private static bool Fits(Type has, Type wanted) => wanted.IsAssignableFrom(has) || wanted == typeof(Sprite) && has == typeof(Texture);

    public sealed record Entry(string Name, string Bundle, Type Type, string Place);
}
