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

    /// <summary>The size of a depot, from 1.</summary>
    public int DepotLevel { get; set; }

    /// <summary>What a voice house says.</summary>
    public string? Voice { get; set; }

    public bool IsFinished => DoneAt == 0;
}
