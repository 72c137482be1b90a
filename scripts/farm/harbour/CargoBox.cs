/*
 * Shows one box from the record that Show is given and offers at most one button at a time, either
 * to load it or to ask for help. OnInit finds the controls and binds the clicks once; the clicks
 * use the box and owner that Show stored last. A click only sends a request: nothing here alters
 * the box, so the picture stays as it is until Show is called again.
 */
using System.Globalization;
using msg;
using Stage;

namespace BrixGame;

/// <summary>One box of the ship: what goes into it, and the one thing that the player can do about that.</summary>
public sealed class CargoBox : GameUIComponent
{
    private CostItem? wanted;
    private GameUIComponent? tick, helper, star;
    private GameImage? icon, face;
    private GameLabel? stars, note;
    private GameButton? load, ask;
    private DShipBox box = new();
    private long owner;

    /// <summary>
    /// Only the two unfinished states count as not full. The harbour's tally and the check before
    /// sailing rely on this same test.
    /// </summary>
    public static bool IsFull(DShipBox box) => box.State is not (EShipBoxState.ME_UNFINISH or EShipBoxState.HELP_UNFINISH);

    /// <param name="mayAsk">Whether the owner has a call for help left.</param>
    public void Show(DShipBox shown, long shipOwner, bool mayAsk)
    {
        (box, owner) = (shown, shipOwner);
        var (item, isFull, isAsked) = (box.Item!, IsFull(box), box.State == EShipBoxState.HELP_UNFINISH);
        var isOwn = owner == PlayerInfo.Instance.HumanId;
        var hasEnough = GameUtil.GetItemCount(item.Id) >= item.Num;
        var asks = isOwn && !isFull && !isAsked && !hasEnough && mayAsk;
        // An owner who is short of goods and has no call left still gets the load button, in grey.
        // Once he has asked and is still short he gets neither button, only the note. A visitor
        // can load a box only if help was asked for it.
        var loads = !isFull && !asks && (isOwn ? hasEnough || !isAsked : isAsked);

        wanted?.Visible = !isFull;
        wanted?.Show(item.Id, item.Num);
        star?.Visible = !isFull;
        stars?.Text = (box.RewardList?.FirstOrDefault()?.Num ?? 0).ToString(CultureInfo.InvariantCulture);
        tick?.Visible = isFull;
        icon?.Sprite = GameUtil.GetItemIcon(item.Id);
        helper?.Visible = box.HelperID != 0;
        if (box.HelperID != 0)
            HeadMod.Instance.GetPlayerHead(box.HelpModSn, box.HelperID.ToString(CultureInfo.InvariantCulture), box.FacebookUrl, face);

        ask?.Visible = asks;
        load?.Visible = loads;
        load?.SetGray(!hasEnough);
        // It can still be asked why.
        load?.Enable = true;
        note?.Text = isFull ? LocaleMod.GetString("ShipLoaded") : isAsked && !loads ? LocaleMod.GetString("ShipAsked") : "";
    }

    protected override void OnInit()
    {
        base.OnInit();
        wanted = Make<CostItem>("Wanted");
        star = Make<GameUIComponent>("Stars");
        stars = Make<GameLabel>("Stars:Text");
        tick = Make<GameUIComponent>("Full");
        icon = Make<GameImage>("Full:Icon");
        helper = Make<GameUIComponent>("Helper");
        face = Make<GameImage>("Helper:Face");
        note = Make<GameLabel>("Note");
        load = Make<GameButton>("LoadBtn");
        load?.AddClickCallBack(Load);
        ask = Make<GameButton>("AskBtn");
        ask?.AddClickCallBack(_ => Server.Send(new CSShipRequestHelp { BoxId = box.BoxId }));
    }

    private void Load(SceneObject sender)
    {
        // Built before the check, because Send is handed over as a callback: should it run later,
        // Show may have put another box here, and the request must still name the one that was
        // clicked.
        var request = new CSShipFinishItem { HumanId = owner, BoxId = box.BoxId };
        var goods = new ItemEx { confItem = ConfItem.Get(box.Item!.Id), Count = GameUtil.GetItemCount(box.Item.Id), NeedCount = box.Item.Num };
        if (!GameUtil.CheckItemRemainingCount([goods], Send))
            Send();

        void Send() => Server.Send(request);
    }
}
