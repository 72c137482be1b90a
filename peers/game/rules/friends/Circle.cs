namespace Peers.Game.Rules;

/// <summary>The people that a player knows, by their ids.</summary>
public sealed class Circle
{
    public List<long> Friends { get; init; } = [];

    /// <summary>Everybody who is or was a friend: making up again is not making a friend.</summary>
    public HashSet<long> EverFriends { get; init; } = [];

    /// <summary>Players who would like to be friends.</summary>
    public List<long> Requests { get; init; } = [];

    /// <summary>Friends of whom the player wants to hear nothing.</summary>
    public List<long> Shielded { get; init; } = [];

    /// <summary>Points for what the player and somebody else have done together, one number for each kind of bond.</summary>
    public Dictionary<long, int[]> Bonds { get; init; } = [];
}
