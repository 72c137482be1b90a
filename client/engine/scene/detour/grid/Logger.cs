using Stage;

namespace BrixEngine.Grid;

/// <summary>Where the grid's searches tell what they are doing.</summary>
internal sealed class Logger
{
    public void addToLog(string s) => Log.Info(s);
}
