/*
 * Shows an item's icon and number, and introduces the item on a tap; the handler is added once and
 * reads shown, so it follows whatever the slot was last given.
 */
using System.Globalization;

namespace BrixGame;

/// <summary>One kind of things in a depot, and how many there are.</summary>
public sealed class DepotSlot : GameUIComponent
{
    private GameImage? icon;
    private GameLabel? count;
    private int shown;

    public void Show(int item, int number)
    {
        shown = item;
        icon?.Sprite = GameUtil.GetItemIcon(item);
        count?.Text = number.ToString(CultureInfo.InvariantCulture);
    }

    protected override void OnInit()
    {
        base.OnInit();
        icon = Make<GameImage>("Icon");
        count = Make<GameLabel>("Count");
        AddClickCallBack(_ => Tips.Introduce(shown));
    }
}
