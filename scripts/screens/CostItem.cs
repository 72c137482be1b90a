/*
 * Shows an item's icon with either its cost or its gain, and introduces that item when clicked.
 */
namespace BrixGame;

/// <summary>One thing that something costs; red while the player has too few.</summary>
public sealed class CostItem : GameUIComponent
{
    private GameImage? icon;
    private GameLabel? count;
    private int shown;

    public void Show(int item, int needed)
    {
        shown = item;
        icon?.Sprite = GameUtil.GetItemIcon(item);
        var owned = GameUtil.GetItemCount(item);
        // Coins and diamonds show only the price, other items what is owned as well: 2 of 5 reads
        // "2/5" in the warning colour, 5 of 5 stays plain.
        var isMoney = item == GameConst.CoinItemSn || item == GameConst.DiamondItemSn;
        var text = isMoney ? $"{needed}" : $"{owned}/{needed}";
        count?.Text = owned < needed ? GameConst.MissingCountColor + text + GameConst.MissingCountColorEnd : text;
    }

    /// <summary>Shows something that the player gets.</summary>
    public void ShowGain(int item, int gained)
    {
        shown = item;
        icon?.Sprite = GameUtil.GetItemIcon(item);
        count?.Text = $"{gained}";
    }

    protected override void OnInit()
    {
        base.OnInit();
        icon = Make<GameImage>("Icon");
        count = Make<GameLabel>("Text");
        // Reads shown at the moment of the click, so one callback serves whatever item was set
        // last.
        AddClickCallBack(_ => Tips.Introduce(shown));
    }
}
