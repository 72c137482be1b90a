using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>A bubble over a thing on the farm: how long it takes yet, and what can be done about it.</summary>
[UILogicHandler(Template)]
public sealed class OfferUI : UILogicBase
{
    private const string Template = "UI-Offer";

    /// <summary>How far above the place the bubble stands, and how near it may come to the screen's edges, in canvas units.</summary>
    private const float Above = 64, Margin = 20, Hud = 170;

    /// <summary>How far below the place it hangs, how far its tail sticks out, and how near that comes to the bubble's sides.</summary>
    private const float Below = 40, TailOut = 25, Corner = 70;

    private GameUIComponent? bubble, tail;
    private GameLabel? title, left;
    private GameProgressBar? way;
    private GameUIContainer? costs;
    private GameTextComponent? label;
    private Offer? offer;
    private float end;
    private int shownSeconds;

    public static void Show(Offer offer) => Functions.UI.ShowUI(Template, offer);

    /// <summary>Closes the bubble, if there is one. The thing below it blinks no longer.</summary>
    public static void Hide()
    {
        if (!FrameMgr.Instance.IsVisible(Template))
            return;

        Functions.UI.HideUI(Template);
        SelectBuilding.ClearLockbuilding();
    }

    public override void OnInit()
    {
        base.OnInit();
        NeedUpdateByFrame = true;
        bubble = Make<GameUIComponent>("Bubble");
        tail = Make<GameUIComponent>("Bubble:Tail");
        title = Make<GameLabel>("Bubble:Title");
        left = Make<GameLabel>("Bubble:Way:num");
        way = Make<GameProgressBar>("Bubble:Way");
        costs = Make<GameUIContainer>("Bubble:Costs");
        label = Make<GameLabel>("Bubble:Accept:Label");
        Make<GameButton>("Bubble:Accept")?.AddClickCallBack(Accept);
    }

    public override void OnShow(object? param)
    {
        base.OnShow(param);
        offer = (Offer)param!;
        end = TimeUtil.RealtimeSinceStartup + offer.Time;
        shownSeconds = -1;
        title?.Text = offer.Title;
        label?.Text = offer.Label;
        way?.Visible = offer.Time > 0;
        ShowCost();
        Update();
    }

    public override void Update()
    {
        base.Update();
        if (offer is null || bubble is null || SceneStaticData.MainCamera is not { } camera)
            return;

        Follow(camera.WorldToScreen(offer.Place) / UiKitUtils.GetCanvasScalerValue(CanvasScaler));
        if (offer.Time > 0)
            Count();
    }

    private void Follow(Vector3 place)
    {
        var half = bubble!.Widget!.Size.X / 2 + Margin;
        var x = Math.Clamp(place.X, half, UiKitUtils.ScreenWidth - half);
        var height = bubble.Widget.Size.Y;
        var highest = UiKitUtils.ScreenHeight - Hud - height;
        // Where there is no room above the place, it hangs below it.
        var isBelow = place.Y + Above > highest;
        bubble.UIPosition = new Vector2(x, Math.Clamp(isBelow ? place.Y - Below - height : place.Y + Above, Margin, highest));
        tail?.X = Math.Clamp(place.X - x, Corner - half, half - Corner);
        tail?.Y = isBelow ? height + TailOut : -TailOut;
        tail?.SetScale(new Vector3(1, isBelow ? -1 : 1, 1));
    }

    private void Count()
    {
        var seconds = end - TimeUtil.RealtimeSinceStartup;
        if (seconds <= 0)
        {
            Hide();
            return;
        }

        way?.Value = 1 - seconds / offer!.TotalTime;
        if ((int)seconds == shownSeconds)
            return;

        shownSeconds = (int)seconds;
        left?.Text = Clock.Write(shownSeconds);
        // Less time costs less.
        offer!.Cost = [(GameConst.DiamondItemSn, GameUtil.GetAddSpeedspend(seconds, offer.TotalTime))];
        ShowCost();
    }

    private void ShowCost()
    {
        costs?.EnsureSize<CostItem>(offer!.Cost.Length);
        for (var i = 0; i < offer!.Cost.Length; i++)
            costs?.GetChild<CostItem>(i)?.Show(offer.Cost[i].Item, offer.Cost[i].Count);
    }

    private void Accept(SceneObject sender)
    {
        if (Array.Find(offer!.Cost, static cost => GameUtil.GetItemCount(cost.Item) < cost.Count) is (var missing, > 0))
        {
            Tips.Introduce(missing);
            return;
        }

        Hide();
        offer.Accept();
    }
}
