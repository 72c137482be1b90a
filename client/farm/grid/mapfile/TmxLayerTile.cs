using BrixGame;

namespace Plotmere;

/// <summary>One cell of the farm: what covers it, and who.</summary>
[ForScripts]
public sealed class TmxLayerTile(uint gid)
{
    public const uint FLIPPED_HORIZONTALLY_FLAG = 0x80000000;
    public const uint FLIPPED_VERTICALLY_FLAG = 0x40000000;
    public const uint FLIPPED_DIAGONALLY_FLAG = 0x20000000;

    /// <summary>In the file a tile's number with the flags of its turns; on the farm the <see cref="LayerGidType"/> flags of what stands here. 0 is free.</summary>
    public int Gid { get; set; } = unchecked((int)gid);

    /// <summary>The object id of the building, or the index of the obstacle, that came here first.</summary>
    public long Parameter { get; set; }

    /// <summary>Whoever came later, by flag.</summary>
    public Dictionary<int, long>? OtherParameter { get; set; }
}
