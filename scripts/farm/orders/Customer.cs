using msg;

namespace BrixGame;

/// <summary>Somebody from the village who wants something from the farm, and pays for it.</summary>
public sealed class Customer(DOrderInfo order)
{
    private readonly float comesAt = TimeUtil.RealtimeSinceStartup + order.SurTime / 1000f;

    /// <summary>The order's place on the board.</summary>
    public int Id => order.OrderId;

    public string Name => order.Name;

    public string Portrait => order.Icon;

    public int Coins => order.Money;

    public int Experience => order.Exp;

    public List<DItem> Wishes { get; } = order.ItemList ?? [];

    /// <summary>Seconds until he comes: after one that was turned away it takes a while.</summary>
    public float Wait => comesAt - TimeUtil.RealtimeSinceStartup;

    /// <summary>Seconds that the way takes in all.</summary>
    public float Way => order.AllTime / 1000f;

    public bool IsThere => Wait <= 0;

    /// <summary>Whether the player has everything that is asked for.</summary>
    public bool CanHave => IsThere && Wishes.TrueForAll(static wish => GameUtil.GetItemCount(wish.Id) >= wish.Num);
}
