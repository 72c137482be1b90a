using System.Globalization;
using System.Text;

namespace Peers.Game.Rules;

/// <summary>What players write for others to see. It ends up in rich texts, where brackets are markup.</summary>
public static class Texts
{
    /// <summary>Letters by their class that nevertheless show nothing.</summary>
    private const string Blanks = "\u034f\u115f\u1160\u17b4\u17b5\u2800\u3164\uffa0";

    /// <summary>Whether a text is one line of characters that can be seen, and no markup.</summary>
    public static bool IsReadable(string text)
    {
        foreach (Rune letter in text.EnumerateRunes())
        {
            if (letter == Rune.ReplacementChar || letter.Value is '<' or '>' or '[' or ']' or '|' || (letter.IsBmp && Blanks.Contains((char)letter.Value)) || !CanBeSeen(letter))
                return false;
        }
        return true;
    }

    private static bool CanBeSeen(Rune letter) => Rune.GetUnicodeCategory(letter) is not (UnicodeCategory.Control or UnicodeCategory.Format
        or UnicodeCategory.LineSeparator or UnicodeCategory.ParagraphSeparator or UnicodeCategory.PrivateUse or UnicodeCategory.OtherNotAssigned);
}
