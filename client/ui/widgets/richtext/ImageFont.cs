using System.Globalization;
using System.Text;
using Stage;
using Utils;

namespace BrixGame;

/// <summary>A set of small pictures, all on one texture, that texts name by keys such as ":lv7".</summary>
public sealed class ImageFont : Component
{
    private readonly StringBuilder sb = new();
    private readonly Dictionary<string, Sprite> mapping = [];
    private DirtWordNode? rootNode;

    public SymbolData[] SymbolData
    {
        get;
        set
        {
            field = value;
            rootNode = null;
        }
    } = [];

    public Texture? Texture => SymbolData is [{ Sprite: { } first }, ..] && first ? first.Texture : null;

    /// <summary>Makes room for the pictures that a text names. Keys that the font does not know stay as they are.</summary>
    /// <param name="imgSize">The height of the pictures; 0 for that of the letters.</param>
    /// <param name="isOnlyImage">Whether the text is nothing but keys; what is no key is left out.</param>
    public ReplacementInfo ReplaceText(string text, float imgSize, bool isOnlyImage)
    {
        if (rootNode is null)
            RebuildMapping();

        List<DirtWordImageNode> match;
        if (isOnlyImage)
            DirtWordService.ReplaceOnlyImageDirtWord(text, out match);
        else
            DirtWordService.ReplaceDirtWord(text, rootNode!, out match);

        return SetReplacement(text, imgSize, isOnlyImage, match);
    }

    private ReplacementInfo SetReplacement(string text, float imgSize, bool isOnlyImage, List<DirtWordImageNode> match)
    {
        var symbols = new List<SymbolSpriteInfo>(match.Count);
        var copied = 0;
        sb.Clear();
        foreach (var key in match)
        {
            if (!mapping.TryGetValue(key.Word, out var sprite) || !sprite)
                continue;

            var end = key.Index + key.Word.Length;
            if (!isOnlyImage)
                sb.Append(text, copied, key.Index - copied);

            copied = end;
            if (imgSize != 0)
                sb.Append(CultureInfo.InvariantCulture, $"<size={imgSize}>");

            var at = sb.Length;
            sb.Append(CultureInfo.InvariantCulture, $"<quad width={sprite.Area.Width / sprite.Area.Height:f2}>");
            if (imgSize != 0)
                sb.Append("</size>");

            symbols.Add(new SymbolSpriteInfo(sprite.Uv, sprite.Area.Width, sprite.Area.Height, at, end, sb.Length));
        }

        if (!isOnlyImage)
            sb.Append(text, copied, text.Length - copied);

        return new ReplacementInfo(sb.ToString(), [.. symbols]);
    }

    private void RebuildMapping()
    {
        mapping.Clear();
        rootNode = new DirtWordNode();
        foreach (var symbol in SymbolData)
        {
            if (symbol.Sprite is not { } sprite || symbol.Value.Length == 0)
                continue;

            mapping[symbol.Value] = sprite;
            DirtWordService.AddDirtWord(symbol.Value, rootNode);
        }
    }
}
