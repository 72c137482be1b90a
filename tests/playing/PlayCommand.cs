using Stage;

namespace Tests.Playing;

/// <summary>The command <c>tests/play [--data DIR] FILE</c>.</summary>
internal static class PlayCommand
{
    public static int Run(string[] args)
    {
        string? data = null;
        if (args is ["--data", var folder, ..])
            (data, args) = (Path.GetFullPath(folder), args[2..]);
        if (args is not [var file])
        {
            Console.WriteLine("usage: tests/play [--data DIR] FILE");
            return 1;
        }

        var errors = new List<string>();
        Log.Written += (level, text) =>
        {
            Console.WriteLine($"{level}: {text}");
            if (level == LogLevel.Error)
                lock (errors)
                    errors.Add(text);
        };
        try
        {
            var lines = PlayLine.ReadAll(file);
            using (var session = new PlaySession(data, lines.FirstOrDefault()?.Command == "open"))
                new Player(session, Path.GetDirectoryName(Path.GetFullPath(file))!).Play(lines);
            if (errors.Count == 0)
                return 0;
            Console.WriteLine($"{file}: {errors.Count} errors were logged, the first: {errors[0]}");
        }
        catch (PlayException e)
        {
            Console.WriteLine(e.Message);
        }
        return 1;
    }
}
