namespace BrixGame;

/// <summary>The kinds of tokens in a bundle's manifest.</summary>
public enum ManifestTokenTypes
{
    String = 0,
    Node = 1,
    PropertyBegin = 2,
    PropertyEnd = 3,
    EOL = 4,

    /// <summary>A run of blanks.</summary>
    Tabstop = 5,
    Comma = 6,
    EOF = 7,

    /// <summary>A dash at the start of a line.</summary>
    ValueBegin = 8,
}
