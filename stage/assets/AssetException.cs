namespace Stage;

/// <summary>An asset that cannot be used. The message names the file and the reason.</summary>
public sealed class AssetException(string file, string reason, Exception? inner = null) : Exception($"{file}: {reason}", inner);
