using Stage;

namespace BrixGame;

/// <summary>A link in a text.</summary>
/// <param name="name">What is told when it is tapped.</param>
/// <param name="startIndex">Its first character in the text that is shown.</param>
/// <param name="endIndex">The character behind its last one.</param>
public sealed class HrefInfo(string name, int startIndex, int endIndex)
{
    public string name { get; } = name;

    public int startIndex { get; set; } = startIndex;

    public int endIndex { get; set; } = endIndex;

    /// <summary>That of its letters, which its underlines take.</summary>
    public Color32 color { get; set; }

    /// <summary>Where it can be tapped, in the text's own space: a box for every line that it stands on.</summary>
    public List<Rect> boxes { get; } = [];
}
