namespace BrixGame;

/// <summary>A component to which the host of the game sends texts.</summary>
public interface IHostListener
{
    /// <summary>The name by which the host calls it.</summary>
    string Method { get; }

    void Receive(string param);
}
