using BrixGame;

namespace Peers.Game.Rules;

/// <summary>The travelling merchant never leaves a farm without seeds: a crop takes one of its own kind to sow.</summary>
public sealed class MerchantRules
{
    /// <summary>How long he is away after he has left something.</summary>
    public long Round { get; } = GameTables.Number("MERCHANT_SECONDS") * 1000L;

    /// <summary>Leaves one seed of each crop that has died out on a farm, even in a full granary; answers whether he did. Then he is away for a while.</summary>
    public bool Pass(Farm farm, long now)
    {
        if (now < farm.Player.MerchantAt)
            return false;

        List<ConfItem> lacking = ConfItem.array.FindAll(seed => seed.Subclass == (int)ItemKind.Crop && seed.openLevel <= farm.Player.Level && HasDiedOut(farm, seed.sn));
        if (lacking.Count == 0)
            return false;

        foreach (ConfItem seed in lacking)
            farm.Give(seed.sn, 1);
        farm.ChangePlayer(player => player.MerchantAt = now + Round);
        return true;
    }

    private static bool HasDiedOut(Farm farm, int crop) => farm.Count(crop) == 0 && !farm.Buildings.Any(plot => plot.Crop?.Sn == crop);
}
