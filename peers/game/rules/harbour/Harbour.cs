namespace Peers.Game.Rules;

/// <summary>A farm's ship, its cargo and its guards. Times are server time in milliseconds.</summary>
public sealed class Harbour
{
    public ShipStage Stage { get; set; }

    /// <summary>When the stage ends.</summary>
    public long Until { get; set; }

    public List<Crate> Crates { get; set; } = [];

    /// <summary>What the next ship will ask for.</summary>
    public List<Crate> NextCrates { get; set; } = [];

    /// <summary>What the ship brings home beside its pay.</summary>
    public List<Goods> Finds { get; set; } = [];

    public List<Guard> Guards { get; init; } = [];

    /// <summary>How often the owner may still ask for help with a box of this ship.</summary>
    public int HelpsLeft { get; set; }

    /// <summary>When the owner may call for guards again.</summary>
    public long NextShoutAt { get; set; }

    /// <summary>Coins of the pay that raiders have taken.</summary>
    public int Lost { get; set; }

    /// <summary>Until then no other raid finds the ship.</summary>
    public long SafeUntil { get; set; }

    /// <summary>Who has raided the ship how often.</summary>
    public Dictionary<long, int> Raiders { get; init; } = [];

    /// <summary>The day on which the player was last given stones to raid others with.</summary>
    public long StonesDay { get; set; }
}
