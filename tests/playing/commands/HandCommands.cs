/*
 * Turns the lines of a play into touches, mouse moves and key strokes. Whole gestures go to the
 * session's Hand; single events go to its Events, followed by a frame in which the game can notice
 * them before the next line. Press, Move and Release make up one drag in separate lines, as
 * KeyDown and KeyUp make up one long stroke, so other commands can come between.
 */
using System.Numerics;
using Stage;

namespace Tests.Playing;

/// <summary>What the player does with fingers, mouse and keys.</summary>
internal sealed class HandCommands(PlaySession session)
{
    private const int RightButton = 1;

    private readonly Hand hand = session.Hand;

    [Command(1)]
    public void Tap(PlayLine line) => hand.Tap(ScenePlace.Of(line, 0));

    [Command(2)]
    public void Hold(PlayLine line) => hand.Press(ScenePlace.Of(line, 0), line.Value(1));

    /// <summary>
    /// At least two places and then a number: with four words, the first three are the way.
    /// </summary>
    [Command(3, CommandAttribute.Any)]
    public void Drag(PlayLine line) => hand.Drag(Way(line), line.Value(-1));

    /// <summary>
    /// Takes the same words as Drag, but also hands over Hand.LiftTime.
    /// </summary>
    [Command(3, CommandAttribute.Any)]
    public void Carry(PlayLine line) => hand.Drag(Way(line), line.Value(-1), Hand.LiftTime);

    [Command(2, CommandAttribute.Any)]
    public void RightDrag(PlayLine line) => hand.Drag(Way(line), line.Value(-1), button: RightButton);

    [Command(1)]
    public void Press(PlayLine line)
    {
        // The pointer must be there before the button goes down, which then stays down until a
        // later line releases it.
        hand.Events.MoveMouse(ScenePlace.Of(line, 0));
        hand.Events.PressMouse();
        session.Frame();
    }

    [Command(2, CommandAttribute.Any)]
    public void Move(PlayLine line)
    {
        // The way begins where the pointer is now, so one place is enough. Mouse positions count
        // from the bottom and are turned over to match the places.
        var here = new Vector2(Input.MousePosition.X, Screen.Size.Y - Input.MousePosition.Y);
        hand.Move([here, .. Way(line)], line.Value(-1));
    }

    [Command(0)]
    public void Release(PlayLine line) => hand.LetGo(0);

    [Command(4)]
    public void Pinch(PlayLine line) => hand.Pinch(ScenePlace.Of(line, 0), line.Value(1), line.Value(2), line.Value(3));

    [Command(2)]
    public void Wheel(PlayLine line)
    {
        // The wheel turns at the pointer, so that is moved first; the signed value allows both
        // directions.
        hand.Events.MoveMouse(ScenePlace.Of(line, 0));
        hand.Events.TurnWheel(line.SignedValue(1));
        session.Frame();
    }

    /// <summary>Gives the window another shape, as a desktop may.</summary>
    [Command(2)]
    public void Window(PlayLine line)
    {
        Screen.Resize((int)line.Value(0), (int)line.Value(1));
        // Gives the game some frames at the new size before the next line is played.
        session.Wait(0.2f);
    }

    /// <summary>
    /// Without a second word the time is 0.
    /// </summary>
    [Command(1, 2)]
    public void Key(PlayLine line) => hand.Strike(KeyOf(line), line.Value(1, 0));

    [Command(1)]
    public void KeyDown(PlayLine line)
    {
        hand.Events.PressKey(KeyOf(line));
        session.Frame();
    }

    [Command(1)]
    public void KeyUp(PlayLine line)
    {
        hand.Events.ReleaseKey(KeyOf(line));
        session.Frame();
    }

    [Command(1, CommandAttribute.Any)]
    public void Type(PlayLine line)
    {
        hand.Events.Type(line.Text);
        session.Frame();
    }

    /// <summary>All words but the last.</summary>
    private static Vector2[] Way(PlayLine line) => [.. Enumerable.Range(0, line.Words.Length - 1).Select(word => ScenePlace.Of(line, word))];

    /// <summary>
    /// Upper and lower case do not matter; an unknown name ends the play with a fault at this line.
    /// </summary>
    private static Key KeyOf(PlayLine line) => Enum.TryParse<Key>(line.Words[0], ignoreCase: true, out var key) ? key : throw line.Fault("there is no such key");
}
