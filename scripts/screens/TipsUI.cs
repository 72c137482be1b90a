using System.Numerics;

namespace BrixGame;

/// <summary>What the game says in passing: short lines in the middle, what an item is, and how long a finger must rest.</summary>
[UILogicHandler(Template)]
public sealed class TipsUI : UILogicBase
{
    public const string Template = "UI-Tips";

    /// <summary>How far above the finger an item's card stands, and how close to the screen's edges it may come, in canvas units.</summary>
    private const float Above = 90, Margin = 16;

    private GameUIContainer? lines;
    private GameUIComponent? item, ring, fill;
    private GameImage? icon;
    private GameLabel? name, count, description;
    private string buttonTip = "";

    public override void OnInit()
    {
        base.OnInit();
        AutoDestroy = false;
        lines = Make<GameUIContainer>("Lines");
        item = Make<GameUIComponent>("Item");
        icon = Make<GameImage>("Item:Icon");
        name = Make<GameLabel>("Item:Name");
        count = Make<GameLabel>("Item:Count");
        description = Make<GameLabel>("Item:Text");
        ring = Make<GameUIComponent>("Ring");
        fill = Make<GameUIComponent>("Ring:Fill");
    }

    public override void OnShow(object? param)
    {
        base.OnShow(param);
        Events.UITips.ShowTextTipsinCenter += Say;
        BrixGuiExtensions.GameShowMesageTips += ShowButtonTip;
        BrixGuiExtensions.GameHideMesageTips += HideButtonTip;
        Events.UITips.ShowItemTips += ShowItem;
        Events.UITips.HideItemTips += HideItem;
        Events.MainUILogic.ShowLongTapProgress += ShowRing;
        Events.MainUILogic.HideLongTapProgress += HideRing;
    }

    public override void OnHide()
    {
        base.OnHide();
        Events.UITips.ShowTextTipsinCenter -= Say;
        BrixGuiExtensions.GameShowMesageTips -= ShowButtonTip;
        BrixGuiExtensions.GameHideMesageTips -= HideButtonTip;
        Events.UITips.ShowItemTips -= ShowItem;
        Events.UITips.HideItemTips -= HideItem;
        Events.MainUILogic.ShowLongTapProgress -= ShowRing;
        Events.MainUILogic.HideLongTapProgress -= HideRing;
        // The finger that holds them will not be heard to let go.
        HideItem();
        HideRing();
    }

    private void Say(string text)
    {
        if (text.Length == 0 || lines is null)
            return;

        // The same again says nothing new: it only stays a little longer.
        if (lines.GetChild<TipLine>(lines.ChildCount - 1) is { } last && last.Text == text)
        {
            last.Show(text, Forget);
            return;
        }

        if (lines.ChildCount == 3)
            Forget();
        lines.AddChild<TipLine>().Show(text, Forget);
    }

    private void ShowButtonTip(string text) => Say(buttonTip = text);

    private void HideButtonTip()
    {
        for (var i = (lines?.ChildCount ?? 0) - 1; i >= 0; i--)
        {
            if (lines!.GetChild<TipLine>(i)?.Text == buttonTip)
                lines.RemoveChildByIndex(i);
        }
    }

    /// <summary>The oldest line is always the next to go.</summary>
    private void Forget() => lines?.RemoveChildByIndex(0);

    private void ShowItem(Vector2 place, ConfItem row)
    {
        icon?.Sprite = row.Icon;
        name?.Text = row.name;
        count?.Text = LocaleMod.GetString("TipsOwned", GameUtil.GetItemCount(row.sn));
        description?.Text = row.description;
        if (item is null)
            return;

        var half = item.Widget!.Size.X / 2 + Margin;
        item.UIPosition = new Vector2(Math.Clamp(place.X, half, UiKitUtils.ScreenWidth - half), place.Y + Above);
        item.Visible = true;
    }

    private void HideItem() => item?.Visible = false;

    private void ShowRing(Vector2 pixels, float seconds)
    {
        if (ring is null || fill?.GetComponent<TweenFillAmount>() is not { } tween)
            return;

        ring.UIPosition = pixels / UiKitUtils.CanvasScalerValue;
        ring.Visible = true;
        tween.duration = seconds;
        fill.PlayTweenFowrard();
    }

    private void HideRing() => ring?.Visible = false;
}
