namespace Peers.Game.Rules;

/// <summary>How a player's roadside shop presents itself. The goods lie in the building.</summary>
public sealed class Stall
{
    public string Slogan { get; set; } = "";
    public List<int> Emojis { get; init; } = [];

    /// <summary>When the next advert is free, in server time.</summary>
    public long NextAdvertAt { get; set; }
}
