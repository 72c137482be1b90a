/*
 * Draws one entry of the building list and turns a drag on it into a placement. Show must run
 * first, since it sets the config by which price, limit and lock are judged. A drag then passes
 * through TakeOut, Carry and LetGo; isHeld, true only if Obstacle found nothing at the start,
 * makes the later two ignore a drag that was turned down. Taken and Left tell the owner when the
 * drag begins and ends.
 */
using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>A building in the list: what it costs, and how many there may be. A drag takes it out.</summary>
public sealed class BuildCard : GameUIComponent
{
    private GameImage? icon, coin;
    private GameLabel? name, price, count, level;
    private GameUIComponent? closed;
    private BuildConfig? config;
    private bool isHeld;

    /// <summary>A building is taken out, and let go again.</summary>
    public Action? Taken { get; set; }

    public Action? Left { get; set; }

    /// <summary>
    /// A stored building costs nothing: Price becomes 0, and PickUp is handed this flag.
    /// </summary>
    private bool IsStored => config!.InStockCount > 0;

    public void Show(int sn)
    {
        config = Catalogue.Of(sn);
        var (isClosed, kind, currency) = (config.IsLockBuild(), config.ConfBasics!, config.ConfLimit!.CostType);
        icon?.Sprite = kind.Icon;
        // Grey stands for a lock or a reached limit; a mere lack of money only colours the price.
        icon?.SetGray(isClosed || !CanHaveMore);
        name?.Text = kind.Name;
        count?.Text = IsStored ? LocaleMod.GetString("BuildStored", config.InStockCount) : $"{config.Count}/{config.GetLimitCount()}";
        count?.Visible = !isClosed;
        closed?.Visible = isClosed;
        level?.Text = LocaleMod.GetString("BuildLevel", config.GetUnLockLevel());
        coin?.Sprite = GameUtil.GetItemIcon(currency);
        // The price label is made below this node, so hiding the coin hides the number with it.
        coin?.Visible = !isClosed && !IsStored && CanHaveMore;
        price?.Text = Price > GameUtil.GetItemCount(currency)
            ? $"{GameConst.MissingCountColor}{Price}{GameConst.MissingCountColorEnd}"
            : $"{Price}";
    }

    protected override void OnInit()
    {
        base.OnInit();
        icon = Make<GameImage>("Icon");
        coin = Make<GameImage>("Price");
        price = Make<GameLabel>("Price:Text");
        name = Make<GameLabel>("Name");
        count = Make<GameLabel>("Count");
        closed = Make<GameUIComponent>("Closed");
        level = Make<GameLabel>("Closed:Text");
        AddDragStartCallBack(TakeOut);
        AddDragCallBack((_, _, pixels) => Carry(pixels));
        AddDragEndPointerCallBack((_, finger) => LetGo(finger.IsCanceled));
        AddClickCallBack(_ => Explain());
    }

    private int Price => IsStored ? 0 : config!.GetBuildExpend();

    private bool CanHaveMore => config!.Count < config.GetLimitCount();

    /// <summary>Why this building cannot be had now; empty when it can.</summary>
    private string Obstacle()
    {
        // The order decides which reason is told: first the level, then the limit, and money last.
        if (config!.IsLockBuild())
            return LocaleMod.GetString("ToBeOpenAtLevel", config.GetUnLockLevel());
        if (!CanHaveMore)
            return ConfStr.Get(10109)!.strContent;
        return Price > GameUtil.GetItemCount(config.ConfLimit!.CostType) ? ConfStr.Get(config.ConfLimit.CostType == GameConst.CoinItemSn ? 10102 : 10103)!.strContent : "";
    }

    private void Explain()
    {
        var obstacle = Obstacle();
        Events.UITips.ShowTextTipsinCenter.SafeInvoke(obstacle.Length > 0 ? obstacle : LocaleMod.GetString("BuildDrag"));
    }

    private void TakeOut(SceneObject sender, Vector2 pixels)
    {
        // Asked anew at each drag, not taken from the last Show, because money and counts may have
        // changed since the card was drawn.
        isHeld = Obstacle().Length == 0;
        if (!isHeld)
        {
            Explain();
            return;
        }

        Placing.PickUp(config!.ConfBasics!, IsStored, pixels);
        Taken?.Invoke();
    }

    private void Carry(Vector2 pixels)
    {
        if (isHeld)
            Placing.Move(pixels);
    }

    private void LetGo(bool isCanceled)
    {
        if (!isHeld)
            return;

        // Cleared before anything else, so a second end of the same drag finds nothing held.
        isHeld = false;
        if (isCanceled)
            Placing.Drop();
        else
            Placing.Release();
        Left?.Invoke();
    }
}
