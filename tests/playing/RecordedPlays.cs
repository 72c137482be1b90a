/*
 * Makes a test case of each .play file, which passes when tests/play ends with exit code 0.
 */
using System.Diagnostics;

namespace Tests.Playing;

/// <summary>Every recorded session under <c>tests/plays</c> is played in a process of its own, as a person at the keyboard would start it.</summary>
[Collection("plays")]
public sealed class RecordedPlays
{
    /// <summary>
    /// Sorted, because the file system promises no order.
    /// </summary>
    public static TheoryData<string> Files => [.. Directory.GetFiles(Folder, "*.play").Select(file => Path.GetFileNameWithoutExtension(file)).Order()];

    private static string Folder => Path.Combine(BuiltGame.Root, "tests", "plays");

    [Theory]
    [MemberData(nameof(Files))]
    public async Task A_recorded_session_plays_to_its_end(string play)
    {
        var start = new ProcessStartInfo(Path.Combine(BuiltGame.Root, "tests", "play"), ["--built", Path.Combine(Folder, play + ".play")])
        {
            RedirectStandardOutput = true,
            RedirectStandardError = true,
        };
        using var process = Process.Start(start)!;
        // Both streams are read at once: if one were left waiting, its pipe could fill up and
        // block the process, and the other would never end.
        var errors = process.StandardError.ReadToEndAsync(TestContext.Current.CancellationToken);
        var output = await process.StandardOutput.ReadToEndAsync(TestContext.Current.CancellationToken);
        await process.WaitForExitAsync(TestContext.Current.CancellationToken);
        // A failure shows all that the process wrote, the faulty line of the play included.
        Assert.True(process.ExitCode == 0, output + await errors);
    }
}
