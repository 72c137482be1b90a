namespace Stage;

/// <summary>One asset of a bundle: its file, and its place when it is a sprite in a sheet.</summary>
internal sealed record BundleEntry(string Name, string File, AssetKind Kind, SpriteSheet.Place? InSheet = null);
