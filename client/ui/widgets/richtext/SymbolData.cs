using Stage;

namespace BrixGame;

/// <summary>A picture of an <see cref="ImageFont"/>, and the key that stands for it in texts.</summary>
[TemplateRecord]
public sealed class SymbolData
{
    public Sprite? Sprite { get; set; }

    /// <summary>As it stands in texts: ":lv7".</summary>
    public string Value { get; set; } = "";
}
