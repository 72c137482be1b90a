namespace BrixGame;

/// <summary>Where an item is kept.</summary>
public enum StorageKind
{
    /// <summary>Nowhere: coins, diamonds and experience are numbers of the player.</summary>
    None = 0,
    Granary = 1,
    Goods = 2,
}
