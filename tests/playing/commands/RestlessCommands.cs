using BrixGame;
using Stage;

namespace Tests.Playing;

/// <summary>Lets the restless player loose on the game, and looks whether all is well with it.</summary>
internal sealed class RestlessCommands(PlaySession session)
{
    private const int MovesBetweenRests = 20;

    private readonly HashSet<string> openQuestions = [];

    private RestlessPlayer? restless;
    private string seed = "";

    private Reach Reach => field ??= new Reach();

    /// <summary>Plays so many random moves. They are written down as a play of their own, which repeats a failure line by line.</summary>
    /// <remarks>Without a seed the player of the last such line goes on. With "home" he sets out for no screen and no level.</remarks>
    [Command(1, 3)]
    public void Restless(PlayLine line)
    {
        if (line.Words.Length > 1)
            (restless, seed) = (new RestlessPlayer(new Random((int)line.Value(1)), Reach, roams: line.Words is not [_, _, "home"]), line.Words[1]);
        if (restless is null)
            throw line.Fault("the first one needs a seed");

        var file = session.Output($"pictures/restless-{seed}.play");
        using var diary = new StreamWriter(file) { AutoFlush = true };
        var number = 0;
        foreach (var earlier in session.Player.Played.SkipLast(1))
            Write($"{earlier.Command} {earlier.Text}");

        // The lines before this one may have taken all screens down.
        openQuestions.Clear();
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
                var move = PlayLine.Read(file, number, text);
                session.Player.Play(move);
                Reach.Note(move);
            }
        }
    }

    /// <summary>The restless player must have met every screen, level and word of the console, in so many minutes of frames at the least.</summary>
    [Command(1)]
    public void Everywhere(PlayLine line)
    {
        var minutes = (session.Clock.Seconds - session.Clock.Skipped) / 60;
        Console.WriteLine($"{Reach} in {Time.FrameCount} frames of {minutes:f0} minutes, beside {session.Clock.Skipped / 60:f0} skipped ones");
        if (Reach.Missed.Any())
            throw line.Fault($"he has never met {string.Join(", ", Reach.Missed)}");
        if (minutes < line.Value(0))
            throw line.Fault($"it were {minutes:f0} minutes");
    }

    /// <summary>Brings something on the farm into the middle of the view.</summary>
    [Command(1)]
    public void Approach(PlayLine line)
    {
        var thing = ScenePlace.Find(line.Words[0]) ?? throw line.Fault("there is no such thing");
        var view = SceneStaticData.HeroTran!;
        view.Position = thing.Transform.Position with { Z = view.Position.Z };
        session.Wait(0.2f);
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
