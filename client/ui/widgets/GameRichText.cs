namespace BrixGame;

/// <summary>A text with markup.</summary>
[ForScripts]
public class GameRichText : GameTextComponent
{
    public bool autoResize;

    public int maxWidth = 100;
}
