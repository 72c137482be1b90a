namespace Utils;

/// <summary>A long-lived service of the game, driven by the <see cref="ModuleMgr"/>.</summary>
public interface IModule
{
    /// <summary>Called once, when the module manager starts.</summary>
    void Start();

    void Update();

    /// <summary>Called each frame after all other updates.</summary>
    void LateUpdate();

    /// <summary>Called on removal and when the game quits.</summary>
    void Dispose();

    /// <summary>Whether the module is ticked. A disabled module is still started and disposed.</summary>
    bool Enable { get; }
}
