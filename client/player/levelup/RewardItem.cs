/*
 * Looks an item up in the configuration by its number and shows its icon and amount; UpdateInfo
 * draws only what OnInit has already found.
 */
namespace BrixGame;

/// <summary>An item that is given as a reward, with its number.</summary>
[ForScripts]
public sealed class RewardItem : GameUIComponent
{
    private GameImage? itemIcon;
    private GameLabel? haveCount;

    public ConfItem? item { get; private set; }

    public int count { get; private set; }

    public void UpdateInfo(int sn, int count)
    {
        (item, this.count) = (ConfItem.Get(sn), count);
        haveCount?.Text = count.Written();
        // An unknown number leaves item null and clears the icon.
        itemIcon?.Sprite = item?.Icon ?? "";
    }

    protected override void OnInit()
    {
        base.OnInit();
        itemIcon = Make<GameImage>("Image:zhongzhiwu");
        haveCount = Make<GameLabel>("Image:TextRoot:Text");
    }
}
