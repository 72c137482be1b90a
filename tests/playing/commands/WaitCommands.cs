using Stage;

namespace Tests.Playing;

/// <summary>Lets time pass, and waits for what the player should see.</summary>
internal sealed class WaitCommands(PlaySession session)
{
    private const float Patience = 30;

    [Command(1)]
    public void Wait(PlayLine line) => session.Wait(line.Value(0));

    [Command(1)]
    public void Skip(PlayLine line) => session.Skip(line.Value(0));

    [Command(1)]
    public void Sleep(PlayLine line) => session.Clock.Sleep(line.Value(0));

    [Command(1)]
    public void Date(PlayLine line) => session.Clock.ChangeDate(line.SignedValue(0));

    [Command(1)]
    public void Speed(PlayLine line) => session.Clock.Speed = line.Value(0) is > 0 and var factor ? factor : throw line.Fault("no clock stands still");

    [Command(1, 2)]
    public void Until(PlayLine line) =>
        session.WaitFor(line, () => ScenePlace.Find(line.Words[0]) is not null, static () => "it did not come", line.Value(1, Patience));

    [Command(1, 2)]
    public void Gone(PlayLine line) =>
        session.WaitFor(line, () => ScenePlace.Find(line.Words[0]) is null, static () => "it did not go", line.Value(1, Patience));

    /// <summary>Waits until an object shows a text that has these words in it.</summary>
    [Command(2, CommandAttribute.Any)]
    public void Reads(PlayLine line)
    {
        var words = string.Join(' ', line.Words[1..]);
        session.WaitFor(line, () => Shown()?.Contains(words) == true, () => $"it reads \"{Shown()}\"", Patience);

        string? Shown() => ScenePlace.Find(line.Words[0])?.Get<Text>()?.Content;
    }

    /// <summary>Waits until the bar is gone. It must not fall meanwhile, nor rest for longer than the given seconds.</summary>
    [Command(2)]
    public void Rises(PlayLine line)
    {
        var (value, moved) = (0f, Time.RealNow);
        while (ScenePlace.Find(line.Words[0])?.Get<Slider>() is { } bar)
        {
            if (bar.Value < value)
                throw line.Fault($"it fell from {value:p0} to {bar.Value:p0}");
            if (bar.Value > value)
                (value, moved) = (bar.Value, Time.RealNow);
            if (Time.RealNow > moved + line.Value(1))
                throw line.Fault($"it rests at {value:p0}");
            session.Frame();
        }
    }
}
