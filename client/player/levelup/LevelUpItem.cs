using System.Globalization;

namespace BrixGame;

/// <summary>Something that a new level brings: a building that may be built now, or an item.</summary>
public sealed class LevelUpItem : GameUIComponent
{
    private GameImage? itemIcon;
    private GameUIComponent? newIcon;
    private GameLabel? text;
    private ItemType itemType;
    private int sn;

    public enum ItemType
    {
        Building,
        Item,
    }

    /// <summary>How many; 0 where a number says nothing.</summary>
    public int Count { get; private set; }

    public void UpdateInfo(int sn, int count, ItemType type, bool isNew)
    {
        (this.sn, Count, itemType) = (sn, count, type);
        text?.Visible = count > 0;
        text?.Text = "+" + count.ToString(CultureInfo.InvariantCulture);
        newIcon?.Visible = isNew;
        itemIcon?.Sprite = type == ItemType.Item ? ConfItem.Get(sn)?.Icon ?? "" : ConfBuildingBasics.Get(sn)?.Icon ?? "";
    }

    /// <summary>What flies to its place when the screen closes: items to their counter, buildings to the list from which they are built.</summary>
    public ItemFlyConfig Describe() => itemType == ItemType.Item && ConfItem.Get(sn) is { } item
        ? new ItemFlyConfig(item, Count)
        : new ItemFlyConfig(itemIcon?.Sprite ?? "", Count) { IsFlyToLeftBot = true };

    protected override void OnInit()
    {
        base.OnInit();
        itemIcon = Make<GameImage>("Image:zhongzhiwu");
        newIcon = Make<GameUIComponent>("Image:New");
        text = Make<GameLabel>("Image:Text");
    }
}
