namespace BrixEngine;

/// <summary>A named channel of the engine's log.</summary>
public interface IBrixLog
{
    string Name { set; }

    void LogError(string msg);

    void LogException(Exception ex);

    void LogMsg(string msg);

    void LogWarning(string msg);
}
