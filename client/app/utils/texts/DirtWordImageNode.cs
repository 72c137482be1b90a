namespace Utils;

/// <summary>A word that was found in a text, and where.</summary>
public class DirtWordImageNode
{
    public string Word { get; protected set; } = "";

    /// <summary>The place of its first character in the text.</summary>
    public int Index { get; init; }

    public static DirtWordImageNode At(string word, int index) => new() { Word = word, Index = index };
}
