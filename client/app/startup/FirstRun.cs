using Stage;

namespace BrixGame;

/// <summary>Steps that count only the first time on a device.</summary>
public static class FirstRun
{
    /// <summary>Notes the step and, the first time, reports the event with each of the details.</summary>
    public static void Mark(string step, string eventId = "", string name = "", params ReadOnlySpan<string> details)
    {
        if (Preferences.GetInt(step) != 0)
            return;

        Preferences.Set(step, 1);
        foreach (var detail in details)
            AnalyticsMod.SendCustomEventLog(eventId, name, detail);
    }
}
