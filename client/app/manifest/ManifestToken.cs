namespace BrixGame;

/// <summary>A token with its place, which counts from 1.</summary>
public readonly record struct ManifestToken(ManifestTokenTypes Type, string Text, int LineNumber, int ColumnNumber)
{
    public override string ToString() => $"[{Type}]{Text}(Line:{LineNumber} Column:{ColumnNumber})";
}
