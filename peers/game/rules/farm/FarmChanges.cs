using BrixGame;
using msg;

namespace Peers.Game.Rules;

/// <summary>What has become different on a farm since it was last asked: it is to be saved, and the player to be told.</summary>
public sealed class FarmChanges
{
    public bool Player { get; set; }

    /// <summary>What has brought the player's gains. The client lets those with a reason fly to their counters, and counts them when they land.</summary>
    public EChangeReason Reason { get; set; }

    /// <summary>Pages on which something else is written.</summary>
    public HashSet<object> Pages { get; } = [];

    public HashSet<AchievementKind> Deeds { get; } = [];

    /// <summary>Letters that have just come.</summary>
    public List<Letter> Letters { get; } = [];

    /// <summary>Items with the amount that there was before.</summary>
    public Dictionary<int, int> Items { get; } = [];

    /// <summary>Buildings that are new, different or gone.</summary>
    public HashSet<long> Buildings { get; } = [];

    /// <summary>Kinds of buildings that went into the storage, or with false came out of it, in order.</summary>
    public List<(int Sn, bool IsAdd)> Stored { get; } = [];

    public bool IsEmpty => !Player && Pages.Count == 0 && Items.Count == 0 && Buildings.Count == 0 && Stored.Count == 0;

    public void Clear()
    {
        Player = false;
        Reason = EChangeReason.None;
        Pages.Clear();
        Deeds.Clear();
        Letters.Clear();
        Items.Clear();
        Buildings.Clear();
        Stored.Clear();
    }
}
