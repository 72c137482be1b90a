using BrixGame;

namespace Peers.Game.Rules;

/// <summary>What a player has done so far, and which achievements were rewarded.</summary>
public sealed class Deeds
{
    public Dictionary<AchievementKind, int> Counts { get; init; } = [];

    /// <summary>Whether a reward was taken of which the player's friends have not been told.</summary>
    public bool HasNews { get; set; }

    /// <summary>When they were last told, in server time.</summary>
    public long SharedAt { get; set; }

    /// <summary>When the reward of each layer was taken, in server time.</summary>
    public Dictionary<AchievementKind, List<long>> Rewarded { get; init; } = [];
}
