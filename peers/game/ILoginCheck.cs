namespace Peers.Game;

/// <summary>Decides who may come in.</summary>
public interface ILoginCheck
{
    /// <summary>The number of the text that says why a login is refused; 0 lets it in.</summary>
    int RefusalOf(string account, string token);
}
