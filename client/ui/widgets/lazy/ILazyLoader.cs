namespace BrixGame;

/// <summary>A component that loads what it shows by name.</summary>
public interface ILazyLoader
{
    /// <summary>A scene was loaded: what had not come by then must be asked for again.</summary>
    void Reload();
}
