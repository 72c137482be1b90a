using Stage;

namespace Tests.Playing;

/// <summary>Writes down what the game shows and what it costs.</summary>
internal sealed class OutputCommands(PlaySession session)
{
    [Command(1)]
    public void Shot(PlayLine line) => session.Shoot(line.Words[0]);

    [Command(1)]
    public void Draw(PlayLine line) => session.DrawsAll = line.Words[0] switch
    {
        "all" => true,
        "shots" => false,
        _ => throw line.Fault("it is \"all\" or \"shots\""),
    };

    [Command(1)]
    public void Tree(PlayLine line) => File.WriteAllText(session.Output(line.Words[0]), SceneText.Write());

    [Command(1)]
    public void Stats(PlayLine line) => Census(line);

    /// <summary>The same figures, of frames that were not measured: only the counts and the memory mean something.</summary>
    [Command(1)]
    public void Census(PlayLine line)
    {
        File.WriteAllText(session.Output(line.Words[0]), FrameStats.ToJson());
        FrameStats.Restart();
    }
}
