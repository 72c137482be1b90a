namespace Peers.Game.Rules;

/// <summary>Something that stands on the farm, with the state of its kind. Change it through <see cref="Farm.Change"/>, so that it is saved.</summary>
public sealed class Building
{
    /// <summary>The value of <see cref="DoneAt"/> while a building waits for its repair.</summary>
    public const long Broken = -1;

    public long Id { get; init; }
    public int Sn { get; init; }

    // The left corner of what it covers.
    public int X { get; set; }
    public int Y { get; set; }
    public bool Turned { get; set; }

    /// <summary>When its construction ends, in server time; 0 once it is finished.</summary>
    public long DoneAt { get; set; }

    public Crop? Crop { get; set; }

    /// <summary>The last dragon on a plot, until its owner has read of it, and whether it took something of the crop.</summary>
    public Theft? Theft { get; set; }
    public bool IsRobbed { get; set; }

    /// <summary>The size of a depot, from 1.</summary>
    public int DepotLevel { get; set; }

    /// <summary>What a voice house says.</summary>
    public string? Voice { get; set; }

    /// <summary>What a workshop makes, in turn.</summary>
    public List<Job> Jobs { get; init; } = [];

    /// <summary>Places that the player has added to a workshop's queue or to the shop.</summary>
    public int BoughtPlaces { get; set; }

    /// <summary>When each animal of a pen gives something, in server time; 0 while it is hungry.</summary>
    public List<long> Animals { get; init; } = [];

    public Tree? Tree { get; set; }

    /// <summary>What hangs on an order board.</summary>
    public List<Order> Orders { get; init; } = [];

    /// <summary>Orders that were delivered, and bonuses that were taken for them.</summary>
    public int Deliveries { get; set; }
    public int Bonuses { get; set; }

    /// <summary>What lies in the shop.</summary>
    public List<Offer> Offers { get; init; } = [];

    public bool IsFinished => DoneAt == 0;
}
