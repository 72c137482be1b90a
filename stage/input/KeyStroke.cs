namespace Stage;

/// <summary>One step of typing: a key that went down or repeats, or text that came of it.</summary>
/// <param name="Key">The key; none for text.</param>
/// <param name="Text">The text that was entered; empty for keys.</param>
public readonly record struct KeyStroke(Key Key, string Text, bool Shift = false, bool Control = false, bool Alt = false);
