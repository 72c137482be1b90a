namespace Stage;

/// <summary>The painted light of the loaded scenes. A renderer names a slot, and shaders find its picture as "_Lightmap".</summary>
public static class Lightmaps
{
    /// <summary>The slot of renderers without a lightmap.</summary>
    public const int None = -1;

    /// <summary>The pictures by slot. An empty slot, like one that is not there, is white.</summary>
    public static List<Texture?> Table { get; } = [];

    internal static Texture At(int slot) => slot >= 0 && slot < Table.Count && Table[slot] ? Table[slot]! : Texture.White;
}
