using msg;

namespace BrixGame;

/// <summary>The house where others offer their goods. It can also be used on a farm that is visited.</summary>
[ForScripts]
public class AdsHouse(ConfBuildingBasics conf) : Building(conf)
{
    public override bool IsNeedAddCollider
    {
        get => true;
        set { }
    }

    public override void ClickBuilding()
    {
        if (CheckBuildingValid())
            Functions.Net.Send.SafeInvoke(new CSShopAdsInfo());
        base.ClickBuilding();
    }
}
