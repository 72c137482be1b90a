using Stage;

namespace BrixGame;

/// <summary>A text with pictures and links in it.</summary>
public class AdvancedText : Text
{
    /// <summary>The pictures that stand for keys in the text.</summary>
    public ImageFont? ImageFont { get; set; }

    public string text { get => Content; set => Content = value; }
}
