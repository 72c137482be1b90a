using System.Text;
using System.Text.RegularExpressions;

namespace BrixGame;

/// <summary>Finds the links of a text, written as <c>&lt;url info=NAME&gt;WORDS&lt;/url&gt;</c>.</summary>
public sealed partial class HrefText
{
    private const string OpenColor = "<color=yellow>";
    private const string CloseColor = "</color>";

    /// <summary>The links of the last text, in their order.</summary>
    public List<HrefInfo> getHrefList { get; } = [];

    [GeneratedRegex(@"<url info=([^>\n\s]+)>(.*?)(</url>)", RegexOptions.Singleline)]
    private static partial Regex m_hrefRegex { get; }

    /// <summary>The text as it is shown: with colours in place of the links' tags.</summary>
    public string resolveText(string _text)
    {
        getHrefList.Clear();
        if (!_text.Contains("<url ", StringComparison.Ordinal))
            return _text;

        var resolved = new StringBuilder();
        var copied = 0;
        foreach (Match link in m_hrefRegex.Matches(_text))
        {
            resolved.Append(_text, copied, link.Index - copied).Append(OpenColor);
            var start = resolved.Length;
            resolved.Append(link.Groups[2].ValueSpan);
            getHrefList.Add(new HrefInfo(link.Groups[1].Value, start, resolved.Length));
            resolved.Append(CloseColor);
            copied = link.Index + link.Length;
        }

        return resolved.Append(_text, copied, _text.Length - copied).ToString();
    }
}
