using System.Numerics;
using Stage;

namespace Tests.Playing;

/// <summary>The player's gestures, with the frames that they take. Places are window pixels from the upper left.</summary>
internal sealed class Hand(PlaySession session)
{
    /// <summary>Seconds that a finger rests on a thing to lift it.</summary>
    public const float LiftTime = 0.7f;

    private const float TapTime = 0.05f;

    /// <summary>Single events, without any frame.</summary>
    public SdlHand Events { get; } = new();

    public void Tap(Vector2 place) => Press(place, TapTime);

    public void Press(Vector2 place, float seconds)
    {
        Events.MoveMouse(place);
        Events.PressMouse();
        session.Wait(seconds);
        LetGo(0);
    }

    /// <summary>Moves along the places at an even speed, a little further each frame, as a finger does.</summary>
    /// <param name="rest">Seconds on the first place.</param>
    /// <param name="button">0 left, 1 right, 2 middle.</param>
    public void Drag(Vector2[] places, float seconds, float rest = 0, int button = 0)
    {
        Events.MoveMouse(places[0]);
        Events.PressMouse(button);
        session.Wait(rest);
        Move(places, seconds);
        LetGo(button);
    }

    /// <summary>Moves the mouse along the places; its buttons stay as they are.</summary>
    public void Move(Vector2[] places, float seconds)
    {
        var length = places.Zip(places[1..], Vector2.Distance).Sum();
        During(seconds, share => Events.MoveMouse(Along(places, share * length)));
    }

    /// <summary>Moves two fingers apart or together around a place, from one distance to another.</summary>
    public void Pinch(Vector2 place, float from, float to, float seconds)
    {
        void Touch(float distance, TouchPhase phase)
        {
            for (var finger = 0; finger < 2; finger++)
                Events.Touch(finger, place + new Vector2((finger - 0.5f) * distance, 0), phase);
        }

        Touch(from, TouchPhase.Began);
        session.Frame();
        During(seconds, share => Touch(float.Lerp(from, to, share), TouchPhase.Moved));
        Touch(to, TouchPhase.Ended);
        session.Frame();
        session.Frame();
    }

    /// <summary>Presses a key, for a frame at least.</summary>
    public void Strike(Key key, float seconds = 0)
    {
        Events.PressKey(key);
        session.Wait(seconds);
        Events.ReleaseKey(key);
        session.Frame();
    }

    public void LetGo(int button)
    {
        Events.ReleaseMouse(button);
        session.Frame();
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

    /// <summary>Takes a step before every frame, with the share of the time that has passed.</summary>
    private void During(float seconds, Action<float> step)
    {
        var start = Time.RealNow;
        for (var share = 0f; share < 1;)
        {
            share = seconds <= 0 ? 1 : Math.Min(1, (float)(Time.RealNow - start) / seconds);
            step(share);
            session.Frame();
        }
    }
}
