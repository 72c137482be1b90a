/*
 * Maps a DShipStealInfo to the tuple that RaidRow reads, with ModSn serving as the portrait.
 */
using msg;

namespace BrixGame;

/// <summary>Somebody whose ship can be raided.</summary>
public class PetFriendBaseItem : RaidRow<DShipStealInfo>
{
    protected override (string Name, int Level, int Nation, int Gender, int Portrait) Read(DShipStealInfo target) =>
        (target.HumanName, target.Level, target.NationFlag, target.Gender, target.ModSn);
}
