/*
 * Serves both the granary and the goods depot; the name of its frame decides which counts and
 * items are read. OnShow keeps the building's id, and Refresh draws the bar, the items and the
 * needs from the player's current numbers. Growing only sends a request: nothing changes here
 * until SCDepotNumberChange arrives and Refresh runs again.
 */
using msg;
using Stage;

namespace BrixGame;

/// <summary>What lies in the granary or in the goods depot, and what it takes to make it larger.</summary>
[UILogicHandler(Granary)]
[UILogicHandler(Goods)]
public sealed class DepotUI : UILogicBase
{
    private const string Granary = "UI-Granary", Goods = "UI-Goods";

    private GameProgressBar? full;
    private GameUIContainer? items, needs;
    private GameButton? grow;
    private GameUIComponent? larger;
    private long building;

    private static PlayerInfo Player => PlayerInfo.Instance;

    private bool IsGranary => Frame!.ResName == Granary;

    private int Count => IsGranary ? Player.GranaryDepotCount : Player.GoodsDepotCount;

    private int Room => IsGranary ? Player.GranaryDepotMaxCount : Player.GoodsDepotMaxCount;

    /// <summary>The size that it has, with what the next one costs.</summary>
    private ConfDepot? Size => ConfDepot.array.Find(size => size.BuildingId == Building.FromIdGetBuilding(building)?.Conf?.sn && size.StorageNum == Room);

    public override void OnInit()
    {
        base.OnInit();
        AutoDestroy = false;
        full = Make<GameProgressBar>("Window:Full");
        items = Make<GameUIContainer>("Window:Items:Viewport:Content");
        larger = Make<GameUIComponent>("Window:Larger");
        needs = Make<GameUIContainer>("Window:Larger:Needs");
        grow = Make<GameButton>("Window:Larger:GrowBtn");
        grow?.AddClickCallBack(Grow);
        SetCloseBtnID("Window:CloseBtn");
        // Registered once for the screen's whole life, not for each showing, so it can also run
        // while the screen is hidden; Refresh then returns at once, and Dispose takes the handler
        // back.
        Server.On<SCDepotNumberChange>(this, _ => Refresh());
    }

    public override void Dispose()
    {
        Server.Off(this);
        base.Dispose();
    }

    /// <param name="param">The object id of the building.</param>
    public override void OnShow(object? param)
    {
        base.OnShow(param);
        building = (long)param!;
        Refresh();
    }

    private void Refresh()
    {
        if (!Frame!.Visible)
            return;

        // The check keeps a Room of 0 from being a divisor; 30 things with room for 50 fill the
        // bar to 0.6.
        full?.Value = Room > 0 ? (float)Count / Room : 0;
        full?.ValueStr = $"{Count} / {Room}";
        ShowItems();
        ShowNeeds();
    }

    private void ShowItems()
    {
        // Kinds that have run out get no slot, and sorting by id keeps the rest in the same order
        // from one Refresh to the next.
        var held = (IsGranary ? Player.GranaryDepotDataDic : Player.GoodsDepotDataDic).Values.Where(static item => item.Num > 0).OrderBy(static item => item.Id).ToList();
        items?.EnsureSize<DepotSlot>(held.Count);
        for (var i = 0; i < held.Count; i++)
            items?.GetChild<DepotSlot>(i)?.Show(held[i].Id, held[i].Num);
    }

    private void ShowNeeds()
    {
        var size = Size;
        // Hidden both when no row fits this building and room, and when the row asks for no items.
        larger?.Visible = size is { UlockItem.Length: > 0 };
        if (size is null)
            return;

        var isEnough = true;
        // UlockItem and UlockCost are read by the same index, so each item needs its cost at the
        // same place.
        needs?.EnsureSize<CostItem>(size.UlockItem.Length);
        for (var i = 0; i < size.UlockItem.Length; i++)
        {
            needs?.GetChild<CostItem>(i)?.Show(size.UlockItem[i], size.UlockCost[i]);
            // One shortage is enough to fail: needing 5 and 5 but holding 5 and 4 leaves it false.
            isEnough &= GameUtil.GetItemCount(size.UlockItem[i]) >= size.UlockCost[i];
        }

        grow?.SetGray(!isEnough);
        // It can still be asked why.
        grow?.Enable = true;
    }

    private void Grow(SceneObject sender) => Server.Send(new CSDepotUpGrade { Id = building });
}
