namespace Peers.Game.Rules;

/// <summary>What has become different on a farm since it was last asked: it is to be saved, and the player to be told.</summary>
public sealed class FarmChanges
{
    public bool Player { get; set; }

    /// <summary>Items with the amount that there was before.</summary>
    public Dictionary<int, int> Items { get; } = [];

    /// <summary>Buildings that are new, different or gone.</summary>
    public HashSet<long> Buildings { get; } = [];

    /// <summary>Kinds of buildings that went into the storage, or with false came out of it, in order.</summary>
    public List<(int Sn, bool IsAdd)> Stored { get; } = [];

    public bool IsEmpty => !Player && Items.Count == 0 && Buildings.Count == 0 && Stored.Count == 0;

    public void Clear()
    {
        Player = false;
        Items.Clear();
        Buildings.Clear();
        Stored.Clear();
    }
}
