namespace BrixGame;

/// <summary>The service that counts sessions and events. None is connected: it keeps the last session's events in memory for whoever wants to look.</summary>
public static class Analytics
{
    private const int MostEvents = 200;

    private static readonly Queue<string> events = [];

    public static bool IsRunning { get; private set; }

    public static IReadOnlyCollection<string> Events => events;

    public static void Start(string appId, string channel) => IsRunning = true;

    public static void End() => IsRunning = false;

    public static void Tell(string name, Dictionary<string, object> parameters)
    {
        if (events.Count == MostEvents)
            events.Dequeue();
        events.Enqueue(name);
    }
}
