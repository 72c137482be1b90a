/*
 * One slot of a workshop's queue, which its owner switches between a job, a free place and a place
 * for sale. Each of these starts from Clear, so nothing of the former state stays behind. The
 * clicks are bound once in OnInit and call whatever take and buy hold at that moment.
 */
using System.Globalization;

namespace BrixGame;

/// <summary>A place for one thing that a workshop has in hand. The last one is for sale.</summary>
public sealed class QueueSlot : GameUIComponent
{
    private GameImage? icon;
    private GameUIComponent? done, plus;
    private GameProgressBar? way;
    private GameButtonConfirm? pay;
    private GameLabel? price;
    private Action? buy, take;
    private int shownSeconds;

    /// <summary>Shows a thing in hand. Only the first that is not done yet can be hurried.</summary>
    public void Show(Job job, bool isCurrent, Action onTake, Action onHurry)
    {
        // Comes first, as it would wipe the callbacks set below.
        Clear();
        (take, buy) = (job.IsDone ? onTake : null, onHurry);
        icon?.Visible = true;
        icon?.Sprite = GameUtil.GetItemIcon(job.Recipe.CompoundSn);
        done?.Visible = job.IsDone;
        way?.Visible = isCurrent;
        pay?.Visible = isCurrent;
        if (isCurrent)
            Count(job);
    }

    /// <summary>Moves the clock of the thing that is being made.</summary>
    public void Count(Job job)
    {
        // With 15 of 60 seconds left the bar stands at 0.75. It moves at every call, while text
        // and price wait for a new whole second, rounded up: 12.3 left counts as 13.
        way?.Value = 1 - job.Left / job.Duration;
        var seconds = (int)MathF.Ceiling(job.Left);
        if (seconds == shownSeconds)
            return;

        shownSeconds = seconds;
        way?.ValueStr = Clock.Write(seconds);
        ShowPrice(GameUtil.GetAddSpeedspend(job.Left, job.Duration));
    }

    public void ShowFree() => Clear();

    public void ShowForSale(int diamonds, Action onBuy)
    {
        Clear();
        buy = onBuy;
        plus?.Visible = true;
        pay?.Visible = true;
        ShowPrice(diamonds);
    }

    protected override void OnInit()
    {
        base.OnInit();
        icon = Make<GameImage>("Icon");
        done = Make<GameUIComponent>("Done");
        plus = Make<GameUIComponent>("Plus");
        way = Make<GameProgressBar>("Way");
        pay = Make<GameButtonConfirm>("PayBtn");
        price = Make<GameLabel>("PayBtn:Text");
        pay?.ClickTipStr = "CLickToConsumeDiamond";
        // The same button hurries a job or buys a place, depending on which callback was stored
        // last.
        pay?.AddClickCallBack(_ => buy?.Invoke());
        AddClickCallBack(_ => take?.Invoke());
    }

    /// <summary>
    /// Setting shownSeconds to -1 makes the next Count write its text and price, even if the new
    /// job has as many seconds left as the old.
    /// </summary>
    private void Clear()
    {
        (take, buy, shownSeconds) = (null, null, -1);
        icon?.Visible = false;
        done?.Visible = false;
        plus?.Visible = false;
        way?.Visible = false;
        pay?.Visible = false;
    }

    private void ShowPrice(int diamonds) => price?.Text = diamonds.ToString(CultureInfo.InvariantCulture);
}
