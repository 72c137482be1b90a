namespace BrixGame;

/// <summary>A text in which the keys of pictures have given way to tags that keep the room for them.</summary>
public readonly record struct ReplacementInfo(string ReplacedText, SymbolSpriteInfo[] Symbols)
{
    /// <summary>Where a place of the old text is now.</summary>
    public int Follow(int oldIndex)
    {
        var now = oldIndex;
        foreach (var symbol in Symbols)
        {
            if (symbol.OldEnd > oldIndex)
                break;

            now = oldIndex - symbol.OldEnd + symbol.NewEnd;
        }

        return now;
    }
}
