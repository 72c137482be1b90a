using System.Reflection;

namespace Tests.Playing;

/// <summary>Plays the lines of a recorded session, one after the other: each is a method marked as a command.</summary>
internal sealed class Player(PlaySession session)
{
    private static readonly ILookup<string, MethodInfo> commands = typeof(Player).Assembly.GetTypes()
        .Where(static type => type.GetConstructor([typeof(PlaySession)]) is not null)
        .SelectMany(static type => type.GetMethods())
        .Where(static method => method.IsDefined(typeof(CommandAttribute)))
        .ToLookup(static method => method.Name.ToLowerInvariant());

    private readonly Dictionary<Type, object> performers = [];

    /// <summary>The play's own lines so far.</summary>
    public List<PlayLine> Played { get; } = [];

    /// <summary>The line that is being played: the last of those, or one that it has made up.</summary>
    public PlayLine? Present { get; private set; }

    /// <summary>The first error in the log: it fails the play at the end of its line.</summary>
    public string? LoggedError { get; set; }

    /// <summary>Errors with these words are what the play is about, and do not fail it.</summary>
    public string? ExpectedError { get; set; }

    /// <summary>Refuses a line that no command understands.</summary>
    public static void Check(PlayLine line)
    {
        if (commands[line.Command].ToList() is not [var command])
            throw line.Fault(commands.Contains(line.Command) ? "several classes have this command" : "there is no such command");
        if (!command.GetCustomAttribute<CommandAttribute>()!.Takes(line.Words.Length))
            throw line.Fault("too few or too many words");
    }

    public void Play(List<PlayLine> lines)
    {
        var (firstMeasured, lastMeasured) = Measured(lines);
        foreach (var (index, line) in lines.Index())
        {
            if (!session.Loop.IsRunning && line.Command is not ("quit" or "restart"))
                throw line.Fault("the game has ended");
            session.IsMeasured = index >= firstMeasured && index < lastMeasured;
            Played.Add(line);
            Play(line);
            if (line.Command is "quit" or "restart")
                return;
        }
    }

    public void Play(PlayLine line)
    {
        Present = line;
        var command = commands[line.Command].Single();
        var type = command.DeclaringType!;
        if (!performers.TryGetValue(type, out var performer))
            performers[type] = performer = Activator.CreateInstance(type, session)!;
        command.Invoke(performer, BindingFlags.DoNotWrapExceptions, null, [line], null);
        if (LoggedError is { } error)
            throw line.Fault($"an error was logged: {error}");
    }

    /// <summary>From the first "stats" to the last; a single one measures from the start.</summary>
    private static (int First, int Last) Measured(List<PlayLine> lines)
    {
        var first = lines.FindIndex(static line => line.Command == "stats");
        var last = lines.FindLastIndex(static line => line.Command == "stats");
        return (first == last ? 0 : first, last);
    }
}
