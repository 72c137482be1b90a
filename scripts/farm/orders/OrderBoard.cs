using msg;

namespace BrixGame;

/// <summary>The board on which the village writes what it needs. A bubble tells when somebody can have it.</summary>
public sealed class OrderBoard : Building
{
    /// <summary>Seconds between two looks at what can be delivered.</summary>
    private const float LookEvery = 0.5f;

    private readonly Bubble bubble;
    private string news = "";
    private float nextLook;

    public OrderBoard(ConfBuildingBasics conf, DOrder? orders)
    {
        InitConfData(conf);
        NeedUpdate = true;
        bubble = new Bubble(this);
        HasGift = orders?.IsReward ?? false;
        foreach (var order in orders?.InfoList ?? [])
            Customers.Add(new Customer(order));
    }

    public List<Customer> Customers { get; } = [];

    /// <summary>Whether the village wants to thank the player for many deliveries.</summary>
    public bool HasGift { get; set; }

    public override void Update()
    {
        if (TimeUtil.RealtimeSinceStartup >= nextLook)
        {
            nextLook = TimeUtil.RealtimeSinceStartup + LookEvery;
            news = HasGift ? "icon-gift.png" : Customers.Exists(static customer => customer.CanHave) ? GameConst.CoinIcon : "";
        }

        bubble.Show(news);
    }

    public override void ClickBuilding()
    {
        base.ClickBuilding();
        if (CheckBuildingValid())
            OrdersUI.Show(this);
    }

    /// <summary>The next customer takes the place of the last one.</summary>
    public void Replace(DOrderInfo order)
    {
        var customer = new Customer(order);
        var place = Customers.FindIndex(last => last.Id == customer.Id);
        if (place < 0)
            Customers.Add(customer);
        else
            Customers[place] = customer;
    }

    public override void Dispose()
    {
        bubble.Dispose();
        base.Dispose();
    }
}
