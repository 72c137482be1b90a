namespace Stage;

/// <summary>One asset of a bundle: its file, its place when it is a sprite in a sheet, or its name when it is a clip of a model.</summary>
internal sealed record BundleEntry(string Name, string File, AssetKind Kind, SpriteSheet.Place? InSheet = null, string? Clip = null);
