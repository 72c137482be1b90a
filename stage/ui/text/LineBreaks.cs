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

    private static bool IsIdeograph(char c) => c is >= '\u2e80' and <= '\ua4cf' or >= '\uac00' and <= '\ud7ff' or >= '\uf900' and <= '\ufaff' or >= '\ufe30' and <= '\ufe4f' or >= '\uff00' and <= '\uff60'
        || char.IsSurrogate(c);
}
