using System.Text.Json;
using BrixGame;

namespace Tests.Playing;

/// <summary>Stands between the game and its host, and keeps the start's steps that the game reports to its publisher.</summary>
internal sealed class Publisher(LocalHost host) : IHostActivity
{
    private const int LastStep = 103;

    /// <summary>Such as "101:begin", in the order of their reports.</summary>
    public List<string> Steps { get; } = [];

    public void Call(string method, params ReadOnlySpan<object?> arguments)
    {
        if (method == "SendVoraLog")
        {
            using var record = JsonDocument.Parse((string)arguments[2]!);
            var step = record.RootElement.GetProperty("actId").GetInt32();
            if (step <= LastStep)
                Steps.Add($"{step}:{record.RootElement.GetProperty("detail").GetString()!.Split('&', '|')[0]}");
        }

        host.Call(method, arguments);
    }

    public float CallFloat(string method, int argument) => host.CallFloat(method, argument);
}
