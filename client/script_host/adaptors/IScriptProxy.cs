namespace BrixGame.ScriptHost;

/// <summary>What the client holds in the place of a script object.</summary>
public interface IScriptProxy
{
    ScriptObject ScriptInstance { get; }
}
