namespace BrixGame;

/// <summary>A token with its place, which counts from 1.</summary>
public abstract record ManifestToken
{
    public abstract ManifestTokenTypes Type { get; }

    public string Text { get; init; } = "";

    public int LineNumber { get; init; }

    public int ColumnNumber { get; init; }

    public sealed override string ToString() => $"[{Type}]{Text}(Line:{LineNumber} Column:{ColumnNumber})";
}
