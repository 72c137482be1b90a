using BrixGame;

namespace Peers.Game.Rules;

/// <summary>What farming teaches, and what each new level brings.</summary>
public sealed class LevelRules
{
    /// <summary>Gives items; experience becomes levels, each with its gifts.</summary>
    public void Reward(Farm farm, int item, int amount)
    {
        if (item != Money.Experience)
        {
            farm.Give(item, amount);
            return;
        }

        farm.ChangePlayer(player => player.Exp += amount);
        Rise(farm);
    }

    /// <summary>Ends each level for which the experience is there. A level may have become shorter since the player was last here.</summary>
    public void Rise(Farm farm)
    {
        while (ConfLevel.Get(farm.Player.Level) is { } level && farm.Player.Exp >= level.LevelExp)
        {
            farm.ChangePlayer(player =>
            {
                player.Exp -= level.LevelExp;
                player.Level++;
            });
            Gifts(farm, level);
        }
    }

    /// <summary>What the player gets for a building that is finished, or for an obstacle that is gone.</summary>
    public void RewardFor(Farm farm, ConfBuildingLimit building)
    {
        foreach ((int item, int amount) in building.RewardType.Zip(building.RewardNumber))
            Reward(farm, item, amount);
    }

    // Gifts come even into a full depot.
    private static void Gifts(Farm farm, ConfLevel level)
    {
        foreach ((int item, int amount) in level.ItemId.Zip(level.Num))
            farm.Give(item, amount);
    }
}
