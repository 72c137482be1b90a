namespace Stage;

/// <summary>A text with a caret and a selection, changed by keys.</summary>
internal sealed class TextEditor
{
    public string Text { get; private set; } = "";

    public int Caret { get; private set; }

    /// <summary>The other end of the selection; the caret itself when nothing is selected.</summary>
    public int Anchor { get; private set; }

    /// <summary>The most characters that fit; 0 for any number.</summary>
    public int Limit { get; set; }

    public bool HasSelection => Caret != Anchor;

    public int SelectionStart => Math.Min(Caret, Anchor);

    public int SelectionEnd => Math.Max(Caret, Anchor);

    public string Selection => Text[SelectionStart..SelectionEnd];

    /// <summary>Takes another text. The caret stays in front of what follows it, if that is still there.</summary>
    public void Set(string text)
    {
        var rest = Text[Caret..];
        Text = Limit > 0 && text.Length > Limit ? text[..Boundary(text, Limit)] : text;
        var caret = rest.Length > 0 && Text.EndsWith(rest, StringComparison.Ordinal) ? Text.Length - rest.Length : Caret;
        Caret = Anchor = Boundary(Text, Math.Min(caret, Text.Length));
    }

    public void MoveTo(int index, bool selects)
    {
        Caret = Boundary(Text, Math.Clamp(index, 0, Text.Length));
        if (!selects)
            Anchor = Caret;
    }

    /// <summary>Moves by characters, or to the next word.</summary>
    public void Move(int direction, bool selects, bool byWord)
    {
        if (HasSelection && !selects && !byWord)
            MoveTo(direction < 0 ? SelectionStart : SelectionEnd, false);
        else
            MoveTo(byWord ? NextWord(direction) : Step(Caret, direction), selects);
    }

    public void SelectAll() => (Anchor, Caret) = (0, Text.Length);

    /// <summary>Puts a text in place of the selection, as far as there is room.</summary>
    public void Insert(string text)
    {
        var room = Limit <= 0 ? int.MaxValue : Limit - Text.Length + Selection.Length;
        if (text.Length > room)
            text = text[..Boundary(text, Math.Max(0, room))];
        var start = SelectionStart;
        Text = string.Concat(Text.AsSpan(0, start), text, Text.AsSpan(SelectionEnd));
        Caret = Anchor = start + text.Length;
    }

    /// <summary>Deletes the selection, or the character on one side of the caret.</summary>
    public void Delete(int direction, bool byWord)
    {
        if (!HasSelection)
            Anchor = byWord ? NextWord(direction) : Step(Caret, direction);
        Insert("");
    }

    private int Step(int from, int direction)
    {
        var to = Math.Clamp(from + direction, 0, Text.Length);
        // Half a character is no place for a caret.
        return to > 0 && to < Text.Length && char.IsLowSurrogate(Text[to]) && char.IsHighSurrogate(Text[to - 1]) ? to + direction : to;
    }

    private int NextWord(int direction)
    {
        var at = Caret;
        while (IsInside(at, direction) && char.IsWhiteSpace(Text[direction < 0 ? at - 1 : at]))
            at += direction;
        while (IsInside(at, direction) && !char.IsWhiteSpace(Text[direction < 0 ? at - 1 : at]))
            at += direction;
        return at;
    }

    private bool IsInside(int at, int direction) => direction < 0 ? at > 0 : at < Text.Length;

    private static int Boundary(string text, int index) =>
        index > 0 && index < text.Length && char.IsLowSurrogate(text[index]) && char.IsHighSurrogate(text[index - 1]) ? index - 1 : index;
}
