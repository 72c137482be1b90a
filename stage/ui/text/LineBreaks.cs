namespace Stage;

/// <summary>Where a line of text may end: after blanks and hyphens, and between ideographs.</summary>
internal static class LineBreaks
{
    // What may not begin a line, and what may not end one.
    private const string NotFirst = "!%),.:;?]}¢°’”†‡›℃‰、。〃〉》」』】〕〗〞︰﹐﹑﹒﹔﹕﹖﹗！％），．：；？］｝～…—ー々ぁぃぅぇぉっゃゅょァィゥェォッャュョ";
    private const string NotLast = "$([{£¥‘“‹〈《「『【〔〖〝（［｛￥＄";

    public static bool Allows(char before, char after)
    {
        if (after is ' ' or '\t' || char.IsLowSurrogate(after))
            return false;
        if (before is ' ' or '\t' or '\u200b')
            return true;
        if (NotFirst.Contains(after) || NotLast.Contains(before))
            return false;
        return before is '-' or '–' || IsIdeograph(before) || IsIdeograph(after);
    }

    /// <summary>Whether the character is a quote or an ellipsis that belongs to Latin letters.</summary>
    /// <param name="before">The character seen before it; 0 for none.</param>
    public static bool IsWesternPunctuation(string text, int at, int before)
    {
        if (text[at] is not ('‘' or '’' or '“' or '”' or '…'))
            return false;
        var next = at + 1;
        while (next < text.Length && text[next] == '<' && text.IndexOf('>', next) is > 0 and var end)
            next = end + 1;
        return IsLatin((char)before) || (next < text.Length && IsLatin(text[next]));
    }

    private static bool IsLatin(char c) => c is >= '0' and <= '9' or >= 'A' and <= 'Z' or >= 'a' and <= 'z' or >= 'À' and <= 'ɏ' or '.' or ',' or '!' or '?';

    private static bool IsIdeograph(char c) =>
        c is >= '\u2e80' and <= '\ua4cf' or >= '\uac00' and <= '\ud7ff' or >= '\uf900' and <= '\ufaff' or >= '\ufe30' and <= '\ufe4f' or >= '\uff00' and <= '\uff60'
        || char.IsSurrogate(c);
}
