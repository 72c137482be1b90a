namespace BrixEngine.Implement;

/// <summary>The engine's own log channels.</summary>
public enum LogFile
{
    Gui = 0,
    Res = 1,
    Global = 2,
}
