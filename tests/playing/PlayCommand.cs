/*
 * Plays a recorded session from a file and answers with an exit code, 0 when all went well. Run
 * takes off the options and splits the lines where the game ends. A single part is played in this
 * process by Play, which also gathers errors from the log. Several parts go to RunInTurn, which
 * starts this program again for each with --part, so the children end up in Play.
 */
using System.Diagnostics;
using System.Globalization;
using Stage;

namespace Tests.Playing;

/// <summary>The command <c>tests/play [--watch] [--data DIR] FILE</c>.</summary>
internal static class PlayCommand
{
    /// <summary>How the system reports a process that was killed.</summary>
    private const int Killed = 128 + 9;

    public static int Run(string[] args)
    {
        // Options come off the front in this order: --watch, --data, --part. One in another place
        // stays behind and leads to the usage text.
        var isWatched = args is ["--watch", ..];
        if (isWatched)
            args = args[1..];
        string? data = null;
        if (args is ["--data", var folder, ..])
            (data, args) = (Path.GetFullPath(folder), args[2..]);
        // Below 0 no part was asked for. RunInTurn gives its children a number from 0, which keeps
        // them from starting processes again.
        var part = -1;
        if (args is ["--part", var number, ..])
            (part, args) = (int.Parse(number, CultureInfo.InvariantCulture), args[2..]);
        if (args is not [var file])
        {
            Console.WriteLine("usage: tests/play [--watch] [--data DIR] FILE");
            return 1;
        }

        List<List<PlayLine>> parts;
        try
        {
            parts = Split(PlayLine.ReadAll(file));
        }
        catch (PlayException e)
        {
            Console.WriteLine(e.Message);
            return 1;
        }
        if (part < 0 && parts.Count > 1)
            return RunInTurn(parts, data, file, isWatched);
        var fault = Play(parts[Math.Max(0, part)], data, file, isWatched);
        if (fault is not null)
            Console.WriteLine(fault);
        return fault is null ? 0 : 1;
    }

    /// <summary>Answers which line failed and why; null when all went well.</summary>
    private static string? Play(List<PlayLine> lines, string? data, string file, bool isWatched)
    {
        Player? player = null;
        string? firstError = null;
        // Listens before the session exists, so errors during the start count too: player is still
        // null then, and firstError fails the play at its end. Later ones also stop the player
        // after the current line.
        Log.Written += (level, text) =>
        {
            Console.WriteLine($"{level}: {text}");
            if (level != LogLevel.Error || (player?.ExpectedError is { } expected && text.Contains(expected)))
                return;
            firstError ??= Describe($"an error was logged: {text}");
            player?.LoggedError ??= FirstLineOf(text);
        };
        try
        {
            // A thread of the driver's own is of use only where frames are drawn.
            GlThread.Ask(isWatched || lines.Exists(static line => line.Command == "stats"));
            using var session = new PlaySession(file, data, isTestScene: lines.FirstOrDefault()?.Command == "open", isWatched);
            player = session.Player;
            try
            {
                player.Play(lines);
            }
            catch (PlayException)
            {
                // Must happen here: in the outer catch the session and its window are already
                // disposed.
                Console.WriteLine($"What was on the screen: {session.KeepEvidence()}");
                throw;
            }
        }
        catch (PlayException e)
        {
            return e.Message;
        }
        catch (Exception e)
        {
            Console.WriteLine(e);
            return Describe(e.Message);
        }
        return firstError;

        string Describe(string why) => player?.Present?.Fault(FirstLineOf(why)).Message ?? $"{file}: {FirstLineOf(why)}";
    }

    private static string FirstLineOf(string text) => text.ReplaceLineEndings("\n").Split('\n')[0];

    /// <summary>The runs of the game within the play: each ends with the line that ends the game.</summary>
    private static List<List<PlayLine>> Split(List<PlayLine> lines)
    {
        List<List<PlayLine>> parts = [[]];
        foreach (var line in lines)
        {
            // The ending line stays last in its part, where RunInTurn looks for "crash": tap,
            // restart, tap, quit becomes [tap, restart] and [tap, quit].
            parts[^1].Add(line);
            if (line.Command is "restart" or "crash")
                parts.Add([]);
        }
        return parts;
    }

    /// <summary>Plays every run in a process of its own, all with the same data.</summary>
    private static int RunInTurn(List<List<PlayLine>> parts, string? data, string file, bool isWatched)
    {
        // One folder for all parts: a session without --data deletes its own when it ends, so the
        // next part would find nothing.
        var own = data is null ? Directory.CreateTempSubdirectory("farm-play-").FullName : null;
        try
        {
            foreach (var (number, lines) in parts.Index())
            {
                string[] arguments =
                [
                    typeof(PlayCommand).Assembly.Location, "play", .. isWatched ? ["--watch"] : (string[])[], "--data",
                    data ?? own!, "--part", number.ToString(CultureInfo.InvariantCulture), file,
                ];
                using var game = Process.Start(Environment.ProcessPath!, arguments);
                game.WaitForExit();
                // A part that ends in "crash" must answer 137; even 0 fails it. After a failure
                // the later parts are not started.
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
