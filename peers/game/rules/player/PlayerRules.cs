/*
 * Checks a player's wish for a name, nation or portrait, and stores it through ChangePlayer only
 * after all checks have passed, so a refusal changes nothing.
 */
using System.Globalization;
using BrixGame;

namespace Peers.Game.Rules;

/// <summary>What players can decide about themselves.</summary>
public sealed class PlayerRules
{
    public const int LongestName = 16;

    /// <param name="isTaken">Whether somebody else has a name.</param>
    public Refusal Rename(Farm farm, string wish, Func<string, bool> isTaken)
    {
        string name = wish.Trim();
        // Counts UTF-16 units, at most 64, as a rough bound before the exact count below.
        if (name.Length > 4 * LongestName || !Texts.IsReadable(name))
            return Refusal.BadName;

        // Composes accents, so that "e" plus a combining accent and "é" reach isTaken as the same
        // name.
        name = name.Normalize();
        // An emoji of several units counts as one; 0 refuses a blank wish.
        if (new StringInfo(name).LengthInTextElements is 0 or > LongestName)
            return Refusal.BadName;
        if (isTaken(name))
            return Refusal.NameTaken;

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
        if (ConfProfilePhoto.Get(portrait) is not { } row)
            return Refusal.Impossible;
        // Condition is the lowest level that may choose this portrait.
        if (farm.Player.Level < row.Condition)
            return Refusal.LevelTooLow;

        farm.ChangePlayer(player => player.Portrait = portrait);
        return Refusal.None;
    }
}
