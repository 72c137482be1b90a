using BrixGame;

namespace Peers.Game.Rules;

/// <summary>How a farm grows: trees and rocks give way to the right tool, and land comes out of the mist piece by piece.</summary>
public sealed class LandRules(FarmMap map, DepotRules depots, LevelRules levels)
{
    /// <summary>Clears away what stands on a cell.</summary>
    public Refusal Clear(Farm farm, int x, int y)
    {
        if (map.TreeAt((x, y)) is not { } tree || farm.Player.Cleared.Contains(tree.Index) || tree.Cells.Any(cell => IsClosed(farm, cell)))
            return Refusal.Impossible;

        Refusal refusal = depots.Pay(farm, tree.Kind.ExpendType.Zip(tree.Kind.ExpendNum));
        if (refusal != Refusal.None)
            return refusal;

        farm.ChangePlayer(player => player.Cleared.Add(tree.Index));
        farm.Note(AchievementKind.ObstaclesCleared);
        RewardFor(farm, tree);
        return Refusal.None;
    }

    /// <summary>Opens the piece of land with this left corner. Each one costs more than the last.</summary>
    public Refusal Open(Farm farm, int x, int y)
    {
        if (map.LandAt((x, y)) is not { } piece || farm.Player.Opened.Contains(piece.Index))
            return Refusal.Impossible;
        if (ConfUnLockCoe.Get(farm.Player.Opened.Count) is not { } step)
            return Refusal.TooMany;
        if (farm.Player.Level < ConfArea.Get(step.area)!.Level)
            return Refusal.LevelTooLow;

        Refusal refusal = depots.Pay(
            farm,
            piece.Kind.ExpendType.Zip(
                piece.Kind.ExpendNum,
                (item, amount) => (item, (int)Math.Round(amount * step.Coefficient, MidpointRounding.AwayFromZero))));
        if (refusal != Refusal.None)
            return refusal;

        farm.ChangePlayer(player => player.Opened.Add(piece.Index));
        farm.Note(AchievementKind.LandOpened);
        RewardFor(farm, piece);
        return Refusal.None;
    }

    /// <summary>Whether nothing of the wilderness is left on a cell.</summary>
    public bool IsFree(Farm farm, (int X, int Y) cell) =>
        map.IsGround(cell) && !IsClosed(farm, cell) && (map.TreeAt(cell) is not { } tree || farm.Player.Cleared.Contains(tree.Index));

    private bool IsClosed(Farm farm, (int X, int Y) cell) => map.LandAt(cell) is { } piece && !farm.Player.Opened.Contains(piece.Index);

    private void RewardFor(Farm farm, Obstacle gone) => levels.RewardFor(farm, ConfBuildingLimit.Get(gone.Kind.BuildingBasicSn)!);
}
