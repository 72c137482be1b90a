using BrixGame;

namespace Tests.Account;

/// <summary>A host that answers as a test wants it.</summary>
internal sealed class ScriptedHost : IHostActivity
{
    /// <summary>The calls by their names, with their arguments.</summary>
    public List<(string Method, object?[] Arguments)> Calls { get; } = [];

    /// <summary>What each method answers, in the host's own form.</summary>
    public Dictionary<string, string> Answers { get; } = [];

    public void Call(string method, params ReadOnlySpan<object?> arguments)
    {
        Calls.Add((method, arguments.ToArray()));
        if (Answers.TryGetValue(method, out var answer))
            HostActivity.SendMessage("PlatformCallback", answer);
    }

    public float CallFloat(string method, int argument) => 0;

    public int CountOf(string method) => Calls.Count(call => call.Method == method);
}
