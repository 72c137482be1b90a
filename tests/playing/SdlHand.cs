using System.Numerics;
using System.Runtime.InteropServices;
using SDL;
using Stage;
using static SDL.SDL3;

namespace Tests.Playing;

/// <summary>Uses the window as a player would, for recorded sessions: its events enter where those of the system do. Places are window pixels from the upper left.</summary>
internal sealed unsafe class SdlHand
{
    private Vector2 mouse;

    public void MoveMouse(Vector2 to)
    {
        var motion = new SDL_MouseMotionEvent { type = SDL_EventType.SDL_EVENT_MOUSE_MOTION, x = to.X, y = to.Y, xrel = to.X - mouse.X, yrel = to.Y - mouse.Y };
        Push(new SDL_Event { motion = motion });
        mouse = to;
    }

    /// <param name="button">0 left, 1 right, 2 middle.</param>
    public void PressMouse(int button = 0) => PushButton(button, true);

    public void ReleaseMouse(int button = 0) => PushButton(button, false);

    /// <param name="notches">Above 0 away from the player.</param>
    public void TurnWheel(float notches) =>
        Push(new SDL_Event { wheel = new SDL_MouseWheelEvent { type = SDL_EventType.SDL_EVENT_MOUSE_WHEEL, y = notches, mouse_x = mouse.X, mouse_y = mouse.Y } });

    /// <summary>Puts a finger on a touch screen, moves it there or takes it away.</summary>
    public void Touch(int finger, Vector2 at, TouchPhase phase)
    {
        var type = phase switch
        {
            TouchPhase.Began => SDL_EventType.SDL_EVENT_FINGER_DOWN,
            TouchPhase.Ended => SDL_EventType.SDL_EVENT_FINGER_UP,
            TouchPhase.Canceled => SDL_EventType.SDL_EVENT_FINGER_CANCELED,
            _ => SDL_EventType.SDL_EVENT_FINGER_MOTION,
        };
        var share = at / Screen.Size;
        Push(new SDL_Event { tfinger = new SDL_TouchFingerEvent { type = type, fingerID = (SDL_FingerID)(ulong)(finger + 1), x = share.X, y = share.Y } });
    }

    public void PressKey(Key key) => PushKey(key, true);

    public void ReleaseKey(Key key) => PushKey(key, false);

    public void Type(string text)
    {
        var typed = new SDL_TextInputEvent { type = SDL_EventType.SDL_EVENT_TEXT_INPUT, text = (byte*)Marshal.StringToCoTaskMemUTF8(text) };
        // The event holds on to the text until it is read; a recorded session types little enough to leave it there.
        Push(new SDL_Event { text = typed });
    }

    private static void Push(SDL_Event e) => SDL_PushEvent(&e);

    private static void PushKey(Key key, bool down)
    {
        var type = down ? SDL_EventType.SDL_EVENT_KEY_DOWN : SDL_EventType.SDL_EVENT_KEY_UP;
        Push(new SDL_Event { key = new SDL_KeyboardEvent { type = type, key = Enum.GetValues<SDL_Keycode>().First(code => SdlKeys.Translate(code) == key), down = down } });
    }

    private void PushButton(int button, bool down)
    {
        var type = down ? SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN : SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP;
        var number = (byte)(button switch { 0 => 1, 1 => 3, _ => 2 });
        Push(new SDL_Event { button = new SDL_MouseButtonEvent { type = type, button = number, down = down, x = mouse.X, y = mouse.Y } });
    }
}
