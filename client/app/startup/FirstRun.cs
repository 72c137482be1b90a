using Stage;

namespace BrixGame;

/// <summary>Steps that count only the first time on a device.</summary>
public static class FirstRun
{
    public static void Mark(string step, string name, params ReadOnlySpan<string> details)
    {
        if (Preferences.GetInt(step) != 0)
            return;

        Preferences.Set(step, 1);
        foreach (var detail in details)
            AnalyticsMod.SendCustomEventLog(step, name, detail);
    }
}
