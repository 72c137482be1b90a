/*
 * Checks what players choose as name, nation and portrait, and changes the farm's player only when
 * the choice is valid; otherwise a refusal comes back and the farm stays as it was.
 */
using System.Globalization;
using BrixGame;

namespace Peers.Game.Rules;

/// <summary>What players can decide about themselves.</summary>
public sealed class PlayerRules
{
    public const int LongestName = 16;

    public Refusal Rename(Farm farm, string wish)
    {
        // Trimmed first, so a name of nothing but spaces has length 0 and is refused.
        string name = wish.Trim().Normalize();
        // Counts characters as a reader sees them. One of them can hold many combining marks,
        // hence the second limit of 64 UTF-16 units.
        int length = new StringInfo(name).LengthInTextElements;
        if (length is 0 or > LongestName || name.Length > 4 * LongestName || !IsReadable(name))
            return Refusal.BadName;

        farm.ChangePlayer(player => player.Name = name);
        return Refusal.None;
    }

    public Refusal ChooseNation(Farm farm, int nation)
    {
        if (ConfState.Get(nation) is null)
            return Refusal.Impossible;

        farm.ChangePlayer(player => player.Nation = nation);
        return Refusal.None;
    }

    public Refusal ChoosePortrait(Farm farm, int portrait)
    {
        if (ConfProfilePhoto.Get(portrait) is null)
            return Refusal.Impossible;

        farm.ChangePlayer(player => player.Portrait = portrait);
        return Refusal.None;
    }

    // Names and slogans stand in other players' rich texts, where brackets are markup.
    internal static bool IsReadable(string text) =>
        text.All(c => !char.IsControl(c) && c is not ('<' or '>' or '|') && char.GetUnicodeCategory(c) is not UnicodeCategory.Format);
}
