using System.Numerics;
using msg;
using Plotmere;

namespace BrixGame;

/// <summary>A tree or rock in the way, or a piece of land in the mist. A tap tells what it takes to be rid of it.</summary>
public sealed class Obstacle : Building
{
    public Obstacle(ObstacleItem item, Wilderness wilderness)
    {
        (Item, Wilderness) = (item, wilderness);
        InitConfData(item.ConfData.confBuildingBasics!);
    }

    public ObstacleItem Item { get; }

    public Wilderness Wilderness { get; }

    public bool IsLand => Item.ConfData.InfoData is not null;

    public override string BuildTypeName() => "ObstacleTree";

    /// <summary>It makes no marks of its own: the grid has laid it out, together with whatever shares its cells.</summary>
    public override void SetPosition(int x, int y)
    {
        Position = ResetZOrder(TiledMod.GetInstance().TiledPos2WorldPos(x, y, Conf!.Width, Conf.Heigh));
        ServerPos = new Vector2(x, y);
    }

    public override void ClickBuilding()
    {
        base.ClickBuilding();
        if (!IsLand && Wilderness.ReachesIntoMist(Item))
        {
            Tips.Say("OpenLandFirst");
            return;
        }

        var level = IsLand ? Wilderness.LandLevel : 0;
        if (Events.PlayerInfoEvent.GetPlayerLevel.SafeInvoke() < level)
        {
            Tips.Say("ToBeOpenAtLevel", level);
            return;
        }

        OfferUI.Show(new Offer
        {
            // Land is wider than the window: its middle may be out of sight.
            Place = IsLand ? FarmHand.Tapped : Position,
            Title = Conf!.Name,
            Cost = Wilderness.PriceOf(this),
            Label = LocaleMod.GetString(IsLand ? "OfferOpen" : "OfferClear"),
            Accept = Go,
        });
    }

    /// <summary>A finger that rests on it pushes the view: it cannot be lifted.</summary>
    public override void LongTapBuilding()
    {
    }

    private void Go()
    {
        if (IsLand)
            Server.Send(new CSMapUnlock { Rect = new DRectangle { X = Item.PosX, Y = Item.PosY, W = Item.ConfData.Width, H = Item.ConfData.Height } });
        else
            Server.Send(new CSMapClear { Pos = new DVector2 { X = Item.PosX, Y = Item.PosY } });
    }
}
