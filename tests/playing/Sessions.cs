using System.Diagnostics;

namespace Tests.Playing;

/// <summary>Recorded sessions with one player and one village. What they write is looked at afterwards.</summary>
internal sealed class Sessions : IDisposable
{
    public string Folder { get; } = Directory.CreateTempSubdirectory("farm-sessions-").FullName;

    public void Dispose() => Directory.Delete(Folder, recursive: true);

    /// <summary>What a session has written to a file.</summary>
    public string Read(string file) => File.ReadAllText(Path.Combine(Folder, file));

    /// <summary>Plays the lines to their end, and answers everything that was written to the logs.</summary>
    public string Play(string lines)
    {
        var file = Path.Combine(Folder, "session.play");
        File.WriteAllText(file, lines);
        var start = new ProcessStartInfo(Path.Combine(BuiltGame.Root, "tests", "play"), ["--built", "--data", Path.Combine(Folder, "data"), file])
        {
            RedirectStandardOutput = true,
            RedirectStandardError = true,
        };
        using var process = Process.Start(start)!;
        var errors = process.StandardError.ReadToEndAsync();
        var output = process.StandardOutput.ReadToEnd();
        process.WaitForExit();
        Assert.True(process.ExitCode == 0, output + errors.Result);
        return output + errors.Result;
    }
}
