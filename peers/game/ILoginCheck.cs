namespace Peers.Game;

/// <summary>Knows whose login a token is.</summary>
public interface ILoginCheck
{
    /// <summary>The account for which a token was issued, or null when it is false or too old.</summary>
    string? AccountOf(string token);
}
