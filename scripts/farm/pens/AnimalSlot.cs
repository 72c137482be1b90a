/*
 * Draws a slot either for an animal, through Show, or for one that can be bought, through
 * ShowForSale. Both set the same controls and store their callbacks in fields, because OnInit
 * binds the clicks only once while the slot may change its role. After Show, Count has to be
 * called again and again to move the bar, the clock and the price of hurrying.
 */
using System.Globalization;

namespace BrixGame;

/// <summary>One animal of a pen, and what there is to do about it. The last slot sells one more.</summary>
public sealed class AnimalSlot : GameUIComponent
{
    private GameImage? face, badge;
    private GameUIComponent? sign, plus, coin;
    private GameProgressBar? way;
    private GameButtonConfirm? hurry;
    private GameLabel? diamonds, coins;
    private Action? act, tap;
    private PenAnimal? animal;
    private ConfFeed? kind;
    private int shownSeconds;

    /// <param name="onHurry">It shall give at once, for diamonds.</param>
    public void Show(PenAnimal shown, Pen pen, Action onTap, Action onHurry)
    {
        (animal, kind, act, tap, shownSeconds) = (shown, pen.Kind, onHurry, onTap, -1);
        // Busy means fed and not yet done. Otherwise the sign is up, with the produce for an
        // animal that is ready and the feed for a hungry one.
        var isBusy = shown is { IsReady: false, IsHungry: false };
        face?.Sprite = pen.Animal.IconName;
        sign?.Visible = !isBusy;
        badge?.Sprite = shown.IsReady ? kind.GrowIcon : GameUtil.GetItemIcon(kind.EatSn);
        way?.Visible = isBusy;
        hurry?.Visible = isBusy;
        plus?.Visible = false;
        coin?.Visible = false;
        Count();
    }

    public void ShowForSale(Pen pen, Action onBuy)
    {
        (animal, kind, act, tap) = (null, pen.Kind, null, onBuy);
        face?.Sprite = pen.Animal.IconName;
        sign?.Visible = false;
        way?.Visible = false;
        hurry?.Visible = false;
        plus?.Visible = true;
        coin?.Visible = true;
        var price = kind.CostNum.ToString(CultureInfo.InvariantCulture);
        // The price is marked only when the player has less than it: at a cost of 50, holding 49
        // marks it and holding 50 does not.
        coins?.Text = kind.CostNum > GameUtil.GetItemCount(kind.CostSn) ? GameConst.MissingCountColor + price + GameConst.MissingCountColorEnd : price;
    }

    /// <summary>Moves the clock. Answers whether the animal has just become ready.</summary>
    public bool Count()
    {
        // The bar is visible only if the animal was busy at the last Show, so hungry animals and
        // the slot for sale stop here. It stays visible when the time is up, so the answer remains
        // true until Show is called again.
        if (animal is null || way is not { Visible: true })
            return false;

        // The share of the time that has passed: with 15 of 60 seconds left the bar stands at
        // 0.75.
        way.Value = 1 - animal.Left / kind!.Time;
        var seconds = (int)MathF.Ceiling(animal.Left);
        if (seconds != shownSeconds)
        {
            // The texts, the price in diamonds among them, are written only when the rounded
            // second changes; the -1 from Show forces the first writing.
            shownSeconds = seconds;
            way.ValueStr = Clock.Write(Math.Max(0, seconds));
            diamonds?.Text = GameUtil.GetAddSpeedspend(animal.Left, kind.Time).ToString(CultureInfo.InvariantCulture);
        }

        return animal.IsReady;
    }

    protected override void OnInit()
    {
        base.OnInit();
        face = Make<GameImage>("Face");
        sign = Make<GameUIComponent>("Sign");
        badge = Make<GameImage>("Sign:Icon");
        way = Make<GameProgressBar>("Way");
        hurry = Make<GameButtonConfirm>("HurryBtn");
        hurry?.ClickTipStr = "CLickToConsumeDiamond";
        hurry?.AddClickCallBack(_ => act?.Invoke());
        diamonds = Make<GameLabel>("HurryBtn:Text");
        plus = Make<GameUIComponent>("Plus");
        coin = Make<GameUIComponent>("Coins");
        coins = Make<GameLabel>("Coins:Text");
        AddClickCallBack(_ => tap?.Invoke());
    }
}
