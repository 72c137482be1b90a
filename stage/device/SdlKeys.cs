/*
 * Turns an SDL key code into a Key by trying a table, then the range of function keys, then the
 * code's own number. Left and right modifiers end as the same Key.
 */
using SDL;

namespace Stage;

/// <summary>SDL's keys as the game's.</summary>
internal static class SdlKeys
{
    private static readonly Dictionary<SDL_Keycode, Key> special = new()
    {
        [SDL_Keycode.SDLK_UP] = Key.Up,
        [SDL_Keycode.SDLK_DOWN] = Key.Down,
        [SDL_Keycode.SDLK_RIGHT] = Key.Right,
        [SDL_Keycode.SDLK_LEFT] = Key.Left,
        [SDL_Keycode.SDLK_INSERT] = Key.Insert,
        [SDL_Keycode.SDLK_HOME] = Key.Home,
        [SDL_Keycode.SDLK_END] = Key.End,
        [SDL_Keycode.SDLK_PAGEUP] = Key.PageUp,
        [SDL_Keycode.SDLK_PAGEDOWN] = Key.PageDown,
        [SDL_Keycode.SDLK_KP_ENTER] = Key.Enter,
        [SDL_Keycode.SDLK_LSHIFT] = Key.Shift,
        [SDL_Keycode.SDLK_RSHIFT] = Key.Shift,
        [SDL_Keycode.SDLK_LCTRL] = Key.Control,
        [SDL_Keycode.SDLK_RCTRL] = Key.Control,
        [SDL_Keycode.SDLK_LALT] = Key.Alt,
        [SDL_Keycode.SDLK_RALT] = Key.Alt,
        [SDL_Keycode.SDLK_LGUI] = Key.Meta,
        [SDL_Keycode.SDLK_RGUI] = Key.Meta,
        // The back key of phones.
        [SDL_Keycode.SDLK_AC_BACK] = Key.Escape,
    };

    public static Key Translate(SDL_Keycode code)
    {
        if (special.TryGetValue(code, out var key))
            return key;
        // F5 lies 4 after F1, so it becomes Key.F1 + 4; this needs Key to number F1 to F12 in
        // sequence.
        if (code is >= SDL_Keycode.SDLK_F1 and <= SDL_Keycode.SDLK_F12)
            return Key.F1 + (int)(code - SDL_Keycode.SDLK_F1);
        // The remaining keys must have the same number in both enums; a number that Key does not
        // define gives None.
        return Enum.IsDefined((Key)code) ? (Key)code : Key.None;
    }
}
