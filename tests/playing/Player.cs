using System.Globalization;
using System.Numerics;
using BrixGame;
using msg;
using Stage;

namespace Tests.Playing;

/// <summary>Plays the lines of a recorded session in the game's window, one after the other, with frames in between.</summary>
internal sealed class Player(PlaySession session, string folder)
{
    /// <summary>Seconds that a finger rests on a thing to lift it.</summary>
    private const float LiftTime = 0.7f;

    private static readonly int closedScreens = Layers.Number("NoDrawUI");

    private readonly SdlHand hand = new();

    /// <summary>The line that is being played.</summary>
    public PlayLine? Line { get; private set; }

    public void Play(List<PlayLine> lines)
    {
        foreach (var line in lines)
        {
            Line = line;
            if (line.Command is "quit" or "restart")
                return;
            if (!session.Loop.IsRunning)
                throw line.Fault("the game has ended");
            Do(line);
        }
    }

    private void Do(PlayLine line)
    {
        switch (line.Command)
        {
            case "wait":
                Frames(line.Value(0));
                break;
            case "until":
                WaitFor(line, () => Find(line.Words[0]) is not null, "it did not come");
                break;
            case "gone":
                WaitFor(line, () => Find(line.Words[0]) is null, "it did not go");
                break;
            case "rises":
                FollowBar(line);
                break;
            case "steps":
                if (!session.Publisher!.Steps.SequenceEqual(line.Words))
                    throw line.Fault($"the publisher was told {string.Join(' ', session.Publisher.Steps)}");
                break;
            case "forge":
                PlaySession.ForgeScripts();
                break;
            case "servers":
                session.SwitchServers(on: line.Words[0] == "on");
                break;
            case "fault":
                session.PlanFault(line.Words[0], line.Words[1], (int)line.Value(2, int.MaxValue));
                break;
            case "reads":
                Read(line);
                break;
            case "village":
                session.TroubleVillage(string.Join('/', line.Words));
                break;
            case "host":
                AskHost(line);
                break;
            case "give":
                BrixGame.Functions.Net.Send.SafeInvoke(new CSGmAddItem { Id = (int)line.Value(0), Num = (int)line.Value(1) });
                break;
            case "speed":
                session.SetSpeed(line.Value(0) is > 0 and var factor ? factor : throw line.Fault("no clock stands still"));
                break;
            case "tap":
                Press(Place(line, 0), 0.05f);
                break;
            case "hold":
                Press(Place(line, 0), line.Value(1));
                break;
            case "drag":
                Drag([.. Enumerable.Range(0, line.Words.Length - 1).Select(i => Place(line, i))], line.Value(-1));
                break;
            case "carry":
                Drag([.. Enumerable.Range(0, line.Words.Length - 1).Select(i => Place(line, i))], line.Value(-1), LiftTime);
                break;
            case "pinch":
                Pinch(Place(line, 0), line.Value(1), line.Value(2), line.Value(3));
                break;
            case "key":
                Strike(line);
                break;
            case "type":
                hand.Type(line.Text);
                session.Frame();
                break;
            case "shot":
                session.Frame();
                Rendering.SaveScreen(Output(line));
                break;
            case "tree":
                File.WriteAllText(Output(line), SceneText.Write());
                break;
            case "stats":
                File.WriteAllText(Output(line), FrameStats.ToJson());
                FrameStats.Restart();
                break;
            case "crash":
                session.Crash();
                break;
            case "open":
                session.Open(line);
                break;
        }
    }

    private void WaitFor(PlayLine line, Func<bool> done, string otherwise)
    {
        var end = Time.RealNow + line.Value(1, 30);
        while (!done())
        {
            if (Time.RealNow > end)
                throw line.Fault(otherwise);
            if (!session.Loop.IsRunning)
                throw line.Fault("the game has ended");
            session.Frame();
        }
    }

    /// <summary>Waits until an object shows a text that has these words in it.</summary>
    private void Read(PlayLine line)
    {
        var (words, end) = (string.Join(' ', line.Words[1..]), Time.RealNow + 30);
        while (Find(line.Words[0])?.Get<Text>()?.Content is var shown && shown?.Contains(words) != true)
        {
            if (Time.RealNow > end)
                throw line.Fault($"it reads \"{shown}\"");
            session.Frame();
        }
    }

    /// <summary>Waits until the bar is gone. It must not fall meanwhile, nor rest for longer than the given seconds.</summary>
    private void FollowBar(PlayLine line)
    {
        var (value, moved) = (0f, Time.RealNow);
        while (Find(line.Words[0])?.Get<Slider>() is { } bar)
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

    /// <summary>Does what the player can do with the publisher's own buttons, or lets its logins fail.</summary>
    private void AskHost(PlayLine line)
    {
        switch (line.Words[0])
        {
            case "logout":
                PlatformSDK.Instance.Logout();
                break;
            case "switch":
                PlatformSDK.Instance.SwitchAccount();
                break;
            case "refuse":
                session.Publisher!.Host.FailingLogins = (int)line.Value(1);
                break;
            default:
                throw line.Fault("the host does not know that");
        }
    }

    private void Frames(float seconds)
    {
        var end = Time.RealNow + seconds;
        do
            session.Frame();
        while (Time.RealNow < end - 0.001);
    }

    private void Press(Vector2 place, float seconds)
    {
        hand.MoveMouse(place);
        hand.PressMouse();
        Frames(seconds);
        hand.ReleaseMouse();
        session.Frame();
        session.Frame();
    }

    /// <summary>Moves along the places at an even speed, a little further each frame, as a finger does.</summary>
    private void Drag(Vector2[] places, float seconds, float rest = 0)
    {
        var length = 0f;
        for (var i = 1; i < places.Length; i++)
            length += Vector2.Distance(places[i - 1], places[i]);
        hand.MoveMouse(places[0]);
        hand.PressMouse();
        Frames(rest);

        var start = Time.RealNow;
        for (var share = 0f; share < 1;)
        {
            share = seconds <= 0 ? 1 : Math.Min(1, (float)(Time.RealNow - start) / seconds);
            hand.MoveMouse(Along(places, share * length));
            session.Frame();
        }
        hand.ReleaseMouse();
        session.Frame();
        session.Frame();
    }

    /// <summary>Moves two fingers apart or together around a place, from one distance to another.</summary>
    private void Pinch(Vector2 place, float from, float to, float seconds)
    {
        void Touch(float distance, TouchPhase phase)
        {
            for (var finger = 0; finger < 2; finger++)
                hand.Touch(finger, place + new Vector2((finger - 0.5f) * distance, 0), phase);
            session.Frame();
        }

        Touch(from, TouchPhase.Began);
        var start = Time.RealNow;
        for (var share = 0f; share < 1;)
        {
            share = Math.Min(1, (float)(Time.RealNow - start) / seconds);
            Touch(float.Lerp(from, to, share), TouchPhase.Moved);
        }
        Touch(to, TouchPhase.Ended);
        session.Frame();
    }

    private static Vector2 Along(Vector2[] places, float way)
    {
        for (var i = 1; i < places.Length; i++)
        {
            var length = Vector2.Distance(places[i - 1], places[i]);
            if (way <= length && length > 0)
                return Vector2.Lerp(places[i - 1], places[i], way / length);
            way -= length;
        }
        return places[^1];
    }

    private void Strike(PlayLine line)
    {
        if (!Enum.TryParse<Key>(line.Words[0], ignoreCase: true, out var key))
            throw line.Fault("there is no such key");
        hand.PressKey(key);
        session.Frame();
        hand.ReleaseKey(key);
        session.Frame();
    }

    /// <summary>An active object, unless it belongs to a closed screen: such a one waits on a layer that nobody sees.</summary>
    private static SceneObject? Find(string path)
    {
        var thing = SceneObject.Find(path);
        for (var at = thing; at is not null; at = at.Parent)
        {
            if (at.Layer == closedScreens && at.Get<Canvas>() is not null)
                return null;
        }

        return thing;
    }

    /// <summary>A place in window pixels from the upper left.</summary>
    private static Vector2 Place(PlayLine line, int index)
    {
        var word = line.Words[index];
        if (word.Split(',') is [var x, var y]
            && float.TryParse(x, NumberStyles.Float, CultureInfo.InvariantCulture, out var left)
            && float.TryParse(y, NumberStyles.Float, CultureInfo.InvariantCulture, out var top))
            return new Vector2(left, top);

        var thing = Find(word) ?? throw line.Fault($"no active object is called {word}");
        var screen = ScenePlace.OnScreen(thing) ?? throw line.Fault($"no camera shows {word}");
        return Screen.Size is var size && screen.X >= 0 && screen.Y >= 0 && screen.X <= size.X && screen.Y <= size.Y
            ? new Vector2(screen.X, size.Y - screen.Y)
            : throw line.Fault($"{word} lies outside of the window");
    }

    /// <summary>Files stand beside the play unless their path is whole.</summary>
    private string Output(PlayLine line)
    {
        var file = Path.Combine(folder, line.Words[0]);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        return file;
    }
}
