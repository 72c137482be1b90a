namespace Stage;

/// <summary>What files of one extension become.</summary>
/// <param name="Type">The class of the asset.</param>
/// <param name="IsBare">Whether the asset is asked for without the extension.</param>
/// <param name="Read">Does the work on any thread, and returns what makes the asset on the main thread once all that it needs is there.</param>
public sealed record AssetKind(Type Type, bool IsBare, Func<AssetFile, Func<StageObject>> Read);
