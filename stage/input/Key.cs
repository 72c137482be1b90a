namespace Stage;

/// <summary>The keys of the keyboard. Those with a character have its number.</summary>
public enum Key
{
    None = 0,
    Backspace = 8,
    Tab = 9,
    Enter = 13,
    Escape = 27,
    Space = 32,
    Comma = 44,
    Minus = 45,
    Period = 46,
    Slash = 47,
    D0 = 48,
    D1, D2, D3, D4, D5, D6, D7, D8, D9,
    Semicolon = 59,
    Equals = 61,
    A = 97,
    B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
    Delete = 127,
    Up = 273,
    Down, Right, Left,
    Insert, Home, End, PageUp, PageDown,
    F1, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
    Shift = 304,
    Control, Alt, Meta,
}
