using BrixGame;
using Stage;

namespace Tests.Playing;

/// <summary>Lets the restless player loose on the game, and looks whether all is well with it.</summary>
internal sealed class RestlessCommands(PlaySession session)
{
    private const int MovesBetweenRests = 20;

    private readonly HashSet<string> openQuestions = [];

    /// <summary>Plays so many random moves. They are written down as a play of their own, which repeats a failure line by line.</summary>
    [Command(2)]
    public void Restless(PlayLine line)
    {
        var restless = new RestlessPlayer(new Random((int)line.Value(1)));
        var file = session.Output($"pictures/restless-{line.Words[1]}.play");
        using var diary = new StreamWriter(file) { AutoFlush = true };
        var number = 0;
        foreach (var earlier in session.Player.Played.SkipLast(1))
            Write($"{earlier.Command} {earlier.Text}");

        Play(["stay"]);
        for (var move = 1; move <= line.Value(0); move++)
        {
            Play(restless.NextMove());
            if (move % MovesBetweenRests == 0)
                Play(RestlessPlayer.Rest());
        }

        void Write(string text)
        {
            diary.WriteLine(text);
            number++;
        }

        void Play(IEnumerable<string> moves)
        {
            foreach (var text in moves)
            {
                Write(text);
                session.Player.Play(PlayLine.Read(file, number, text));
            }
        }
    }

    /// <summary>From now on the game does not end when the player agrees to leave it.</summary>
    [Command(0)]
    public void Stay(PlayLine line) => Main.QuitHandler = null;

    /// <summary>Asks the player something, as any part of the game may at any moment.</summary>
    [Command(0)]
    public void Ask(PlayLine line)
    {
        var question = $"Shall we go on after line {line.Number}?";
        openQuestions.Add(question);
        Alert.ShowExt(question, _ => openQuestions.Remove(question));
        // Questions end with the account that they were put to.
        BrixGame.Events.Game.ClearGameData += openQuestions.Clear;
    }

    [Command(0)]
    public void Inspect(PlayLine line)
    {
        if (openQuestions.Count > 0 && ScenePlace.Find("UI-Alert") is null)
            throw line.Fault($"\"{openQuestions.First()}\" is neither answered nor on the screen");
        if (new FarmInspection(session.Village).Faults().FirstOrDefault() is { } fault)
            throw line.Fault(fault);
    }
}
