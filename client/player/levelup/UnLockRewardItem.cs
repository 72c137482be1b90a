namespace BrixGame;

/// <summary>A building that is new, or of which more may be built.</summary>
[ForScripts]
public sealed class UnLockRewardItem : GameUIComponent
{
    private ConfBuildingBasics? build;
    private GameImage? itemIcon;
    private GameUIComponent? newIcon;
    private GameLabel? text;

    public int Count { get; private set; }

    /// <summary>Free for the screen that shows the row.</summary>
    public bool isBuild { get; set; }

    public string? IconStr => build?.Icon;

    /// <param name="count">How many more; 0 for a building that is new.</param>
    public void UpdateInfo(int sn, int count)
    {
        build = ConfBuildingBasics.Get(sn);
        itemIcon?.Sprite = IconStr ?? "";
        newIcon?.Visible = count == 0;
        text?.Visible = count != 0;
        if (count == 0)
            return;

        Count = count;
        text?.Text = "+" + count.Written();
    }

    protected override void OnInit()
    {
        base.OnInit();
        itemIcon = Make<GameImage>("Image:zhongzhiwu");
        newIcon = Make<GameUIComponent>("Image:New");
        text = Make<GameLabel>("Image:Text");
    }
}
