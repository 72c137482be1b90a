namespace BrixGame.ScriptHost;

/// <summary>One of the ways between scripts and client that the set-up opens. Its text is its line in the debug service.</summary>
public abstract class Registration
{
    /// <summary>How often the scripts have gone this way.</summary>
    public int Uses { get; private set; }

    internal void CountUse() => Uses++;
}
