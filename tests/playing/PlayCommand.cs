using System.Diagnostics;
using System.Globalization;
using Stage;

namespace Tests.Playing;

/// <summary>The command <c>tests/play [--data DIR] FILE</c>.</summary>
internal static class PlayCommand
{
    /// <summary>How the system reports a process that was killed.</summary>
    private const int Killed = 128 + 9;

    public static int Run(string[] args)
    {
        string? data = null;
        if (args is ["--data", var folder, ..])
            (data, args) = (Path.GetFullPath(folder), args[2..]);
        var part = -1;
        if (args is ["--part", var number, ..])
            (part, args) = (int.Parse(number, CultureInfo.InvariantCulture), args[2..]);
        if (args is not [var file])
        {
            Console.WriteLine("usage: tests/play [--data DIR] FILE");
            return 1;
        }

        try
        {
            var parts = Split(PlayLine.ReadAll(file));
            if (part < 0 && parts.Count > 1)
                return RunInTurn(parts, data, file);
            return Play(parts[Math.Max(0, part)], data, file);
        }
        catch (PlayException e)
        {
            Console.WriteLine(e.Message);
            return 1;
        }
    }

    private static int Play(List<PlayLine> lines, string? data, string file)
    {
        var errors = new List<string>();
        Log.Written += (level, text) =>
        {
            Console.WriteLine($"{level}: {text}");
            if (level == LogLevel.Error)
                lock (errors)
                    errors.Add(text);
        };
        using (var session = new PlaySession(data, lines.FirstOrDefault()?.Command == "open"))
            new Player(session, Path.GetDirectoryName(Path.GetFullPath(file))!).Play(lines);
        if (errors.Count == 0)
            return 0;
        Console.WriteLine($"{file}: {errors.Count} errors were logged, the first: {errors[0]}");
        return 1;
    }

    /// <summary>The runs of the game within the play: each ends with the line that ends the game.</summary>
    private static List<List<PlayLine>> Split(List<PlayLine> lines)
    {
        List<List<PlayLine>> parts = [[]];
        foreach (var line in lines)
        {
            parts[^1].Add(line);
            if (line.Command is "restart" or "crash")
                parts.Add([]);
        }
        return parts;
    }

    /// <summary>Plays every run in a process of its own, all with the same data.</summary>
    private static int RunInTurn(List<List<PlayLine>> parts, string? data, string file)
    {
        var own = data is null ? Directory.CreateTempSubdirectory("farm-play-").FullName : null;
        try
        {
            foreach (var (number, lines) in parts.Index())
            {
                string[] arguments = [typeof(PlayCommand).Assembly.Location, "play", "--data", data ?? own!, "--part", number.ToString(CultureInfo.InvariantCulture), file];
                using var game = Process.Start(Environment.ProcessPath!, arguments);
                game.WaitForExit();
                if (game.ExitCode != (lines[^1].Command == "crash" ? Killed : 0))
                    return 1;
            }
            return 0;
        }
        finally
        {
            if (own is not null)
                Directory.Delete(own, recursive: true);
        }
    }
}
