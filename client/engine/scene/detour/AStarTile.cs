namespace BrixEngine.Implement;

/// <summary>The grid of one tile of a level, as it was loaded, with its place among the tiles.</summary>
public sealed class AStarTile
{
    public readonly int mRol;
    public readonly int mCol;
    public readonly string? mData;

    /// <summary>None for a tile whose data did not come.</summary>
    public readonly byte[]? mBytes;

    public AStarTile(int rol, int col, string data) => (mRol, mCol, mData) = (rol, col, data);

    public AStarTile(int rol, int col, byte[]? data) => (mRol, mCol, mBytes) = (rol, col, data);

    /// <summary>For messages.</summary>
    public string FileName { get; init; } = "a tile";
}
