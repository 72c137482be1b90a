/*
 * Keeps the friendships between farms, from request to parting, and the points that friends gather
 * together. Ask writes only to the other farm's Requests, and Accept or Refuse answers from there.
 * Friends and Bonds are written on both farms, so each side can be read alone. Changes go through
 * Farm.ChangePage, which marks the circle to be saved.
 */
using BrixGame;

namespace Peers.Game.Rules;

/// <summary>Friendships. They are always mutual, and grow by what two players do together.</summary>
public sealed class FriendRules
{
    /// <summary>
    /// Kinds is the length of each array in Bonds. BondKind counts from 1, so a kind has its points
    /// at its number minus 1, and the highest kind must not exceed Kinds.
    /// </summary>
    private const int MostFriends = 100, MostRequests = 50, Kinds = 3;

    public Refusal Ask(Farm farm, Farm other)
    {
        if (farm == other || farm.Circle.Friends.Contains(other.Id) || other.Circle.Requests.Contains(farm.Id) || other.Circle.Shielded.Contains(farm.Id))
            return Refusal.Impossible;
        // The other's number of friends is not looked at here; Accept checks both sides, as either
        // may have filled up since.
        if (farm.Circle.Friends.Count >= MostFriends || other.Circle.Requests.Count >= MostRequests)
            return Refusal.TooMany;

        other.ChangePage(other.Circle, circle => circle.Requests.Add(farm.Id));
        return Refusal.None;
    }

    /// <summary>Makes friends with somebody who has asked for it.</summary>
    public Refusal Accept(Farm farm, Farm other)
    {
        if (!farm.Circle.Requests.Contains(other.Id))
            return Refusal.Impossible;
        if (farm.Circle.Friends.Count >= MostFriends || other.Circle.Friends.Count >= MostFriends)
            return Refusal.TooMany;

        Befriend(farm, other);
        Befriend(other, farm);
        return Refusal.None;
    }

    public Refusal Refuse(Farm farm, long other)
    {
        if (!farm.Circle.Requests.Contains(other))
            return Refusal.Impossible;

        farm.ChangePage(farm.Circle, circle => circle.Requests.Remove(other));
        return Refusal.None;
    }

    public Refusal Part(Farm farm, Farm other)
    {
        if (!farm.Circle.Friends.Contains(other.Id))
            return Refusal.Impossible;

        // Bonds, EverFriends and Shielded stay. Points count again after making up, and somebody
        // who was shielded cannot ask anew.
        farm.ChangePage(farm.Circle, circle => circle.Friends.Remove(other.Id));
        other.ChangePage(other.Circle, circle => circle.Friends.Remove(farm.Id));
        return Refusal.None;
    }

    public Refusal Shield(Farm farm, long other, bool shielded)
    {
        if (!farm.Circle.Friends.Contains(other))
            return Refusal.Impossible;

        farm.ChangePage(farm.Circle, circle =>
        {
            // Removing first keeps a friend from standing in the list twice when shielded again.
            circle.Shielded.Remove(other);
            if (shielded)
                circle.Shielded.Add(other);
        });
        return Refusal.None;
    }

    /// <summary>Brings two friends closer.</summary>
    public void Bond(Farm one, Farm other, BondKind kind)
    {
        // One side is enough to check, since Befriend and Part are called for or change both.
        if (!one.Circle.Friends.Contains(other.Id))
            return;

        int points = ConfFriends.array.Find(relation => relation.Subclass == (int)kind)!.Grade[(int)kind - 1];
        foreach ((Farm farm, Farm friend) in ((Farm, Farm)[])[(one, other), (other, one)])
        {
            farm.ChangePage(farm.Circle, circle =>
            {
                // Adds zeros only for the first bond with this friend; later the array is kept and
                // the points add up.
                circle.Bonds.TryAdd(friend.Id, new int[Kinds]);
                circle.Bonds[friend.Id][(int)kind - 1] += points;
            });
        }
    }

    /// <summary>The row of the relation that two players have, or 0 when they have none.</summary>
    public int Relation(Farm farm, long other, BondKind kind) =>
        farm.Circle.Bonds.GetValueOrDefault(other)?[(int)kind - 1] is > 0 and var points
            ? ConfFriends.array.FindLast(relation => relation.Subclass == (int)kind && relation.Condition <= points)!.sn
            : 0;

    private static void Befriend(Farm farm, Farm friend)
    {
        // Must be asked before the id is added below, or no friendship would ever be counted.
        if (!farm.Circle.EverFriends.Contains(friend.Id))
            farm.Note(AchievementKind.FriendsMade);
        farm.ChangePage(farm.Circle, circle =>
        {
            circle.EverFriends.Add(friend.Id);
            // Accept runs this for both farms, so if each had asked the other, both requests
            // disappear.
            circle.Requests.Remove(friend.Id);
            circle.Friends.Remove(friend.Id);
            circle.Friends.Add(friend.Id);
        });
    }
}
