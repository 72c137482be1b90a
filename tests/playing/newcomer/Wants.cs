using BrixGame;

namespace Tests.Playing;

/// <summary>What the newcomer has yet to grow and to make for all who want something of him, down to the crops.</summary>
internal sealed class Wants
{
    /// <summary>Seeds of each crop that he never gives away.</summary>
    private const int Reserve = 2;

    private readonly Dictionary<int, int> missing = [];
    private readonly Dictionary<int, int> left = [];

    /// <param name="coming">What grows or is being made.</param>
    public Wants(IEnumerable<(int Item, int Amount)> wanted, IEnumerable<(int Item, int Amount)> coming)
    {
        foreach (var item in ConfItem.array)
            left[item.sn] = Spare(item.sn);
        foreach (var (item, amount) in coming)
            left[item] += amount;
        foreach (var (item, amount) in wanted)
            Want(item, amount);
    }

    public int this[int item]
    {
        get => missing.GetValueOrDefault(item);
        set => missing[item] = value;
    }

    public static bool CanSpare((int Item, int Amount) goods) => Spare(goods.Item) >= goods.Amount;

    public static ConfManufacture? RecipeOf(int item) => ConfManufacture.array.Find(recipe => recipe.CompoundSn == item);

    private static int Spare(int item) => GameUtil.GetItemCount(item) - (ConfBotany.Get(item) is null ? 0 : Reserve);

    private void Want(int item, int amount)
    {
        var taken = Math.Clamp(left[item], 0, amount);
        left[item] -= taken;
        this[item] += amount - taken;
        if (taken == amount || RecipeOf(item) is not { } recipe)
            return;

        var times = (amount - taken + recipe.CompoundNum - 1) / recipe.CompoundNum;
        foreach (var (raw, number) in recipe.RawSn.Zip(recipe.RawNum))
            Want(raw, number * times);
    }
}
