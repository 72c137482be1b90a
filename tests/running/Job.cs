using System.Diagnostics;
using System.Globalization;
using System.Text.RegularExpressions;

namespace Tests.Running;

/// <summary>A part of the test run that has a process to itself: a play, or some tests.</summary>
/// <param name="Arguments">What this program is started with.</param>
internal sealed partial record Job(string Name, string[] Arguments)
{
    private static readonly TimeSpan longest = TimeSpan.FromMinutes(20);

    private bool IsPlay => Arguments[0] == "play";

    public Outcome Run()
    {
        var start = new ProcessStartInfo(Environment.ProcessPath!, [typeof(Job).Assembly.Location, .. Arguments])
        {
            RedirectStandardOutput = true,
            RedirectStandardError = true,
            // Nobody answers there: whatever this machine serves itself must be asked directly.
            Environment = { ["http_proxy"] = "http://127.0.0.1:9" },
        };
        using var process = Process.Start(start)!;
        var (output, errors) = (process.StandardOutput.ReadToEndAsync(), process.StandardError.ReadToEndAsync());
        if (!process.WaitForExit(longest))
        {
            process.Kill(entireProcessTree: true);
            return new Outcome(0, 1, 0, $"{errors.Result}{output.Result}It has not ended within {longest.TotalMinutes} minutes.");
        }

        return Count(process.ExitCode == 0, errors.Result + output.Result);
    }

    private Outcome Count(bool hasEndedWell, string text)
    {
        if (IsPlay)
            return hasEndedWell ? new Outcome(1, 0, 0, text) : new Outcome(0, 1, 0, text);
        if (Summary().Match(text) is not { Success: true } summary)
            return new Outcome(0, 1, 0, text);

        int Number(string name) => int.Parse(summary.Groups[name].Value, CultureInfo.InvariantCulture);

        // A process may also die after its last test.
        var failed = Math.Max(Number("errors") + Number("failed"), hasEndedWell ? 0 : 1);
        return new Outcome(Number("total") - Number("failed") - Number("skipped"), failed, Number("skipped"), text);
    }

    [GeneratedRegex(@"Total: (?<total>\d+), Errors: (?<errors>\d+), Failed: (?<failed>\d+), Skipped: (?<skipped>\d+)")]
    private static partial Regex Summary();
}
