using Stage;

namespace Tests.Playing;

/// <summary>What goes wrong on the player's own machine.</summary>
internal sealed class MishapCommands(PlaySession session)
{
    private const string TempVariable = "TMPDIR";

    private readonly string usualTemp = Path.GetTempPath();
    private readonly HashSet<string> blocks = [];

    [Command(1, CommandAttribute.Any)]
    public void Expect(PlayLine line) => session.Player.ExpectedError = string.Join(' ', line.Words);

    /// <summary>Lets the game's background work take up to so many frames from now on.</summary>
    [Command(1)]
    public void Slow(PlayLine line) => session.Errands.MostFrames = (int)line.Value(0);

    /// <summary>The machine is busy: the next frame comes that much later.</summary>
    /// <remarks>With a longest time and a number, one in so many frames does so from now on, by chance.</remarks>
    [Command(1, 3)]
    public void Hitch(PlayLine line)
    {
        if (line.Words is not [_, _, _])
        {
            session.Clock.Skip(line.Value(0));
            return;
        }

        var (shortest, longest, frames, dice) = (line.Value(0), line.Value(1), (int)line.Value(2), new Random(1));
        session.Hitch = () => dice.Next(frames) == 0 ? float.Lerp(shortest, longest, dice.NextSingle()) : 0;
    }

    /// <summary>Puts folders where the game wants to write its downloads or a newcomer's account, or takes away the one in which it keeps its tables.</summary>
    [Command(1)]
    public void Block(PlayLine line)
    {
        switch (line.Words[0])
        {
            case "downloads":
                foreach (var file in Directory.GetFiles(Path.Combine(BuiltGame.Content, "server"), "*", SearchOption.AllDirectories))
                    blocks.Add(Directory.CreateDirectory(Path.Combine(Folders.Data, Path.GetFileName(file) + ".part")).FullName);
                break;
            case "accounts":
                blocks.Add(Directory.CreateDirectory(Path.Combine(Folders.Data, "accounts.json")).FullName);
                break;
            case "tables":
                Environment.SetEnvironmentVariable(TempVariable, Path.Combine(Folders.Data, "nowhere"));
                break;
            case "nothing":
                Environment.SetEnvironmentVariable(TempVariable, usualTemp);
                foreach (var block in blocks)
                    Directory.Delete(block);
                blocks.Clear();
                break;
            default:
                throw line.Fault("that cannot be blocked");
        }
    }
}
