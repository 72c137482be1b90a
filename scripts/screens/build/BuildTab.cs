/*
 * Shows one building list's icon and runs the given callback on a tap; the owner passes the open
 * row to each tab's Pick, which shows the mark where it equals the tab's own row.
 */
namespace BrixGame;

/// <summary>One kind of buildings, at the top of the list.</summary>
public sealed class BuildTab : GameUIComponent
{
    private GameImage? icon;
    private GameUIComponent? picked;
    private ConfBuildingList? list;
    private Action? open;

    public void Show(ConfBuildingList row, Action onOpen)
    {
        (list, open) = (row, onOpen);
        icon?.Sprite = row.ListIcon;
    }

    public void Pick(ConfBuildingList row) => picked?.Visible = row == list;

    protected override void OnInit()
    {
        base.OnInit();
        icon = Make<GameImage>("Icon");
        picked = Make<GameUIComponent>("Picked");
        AddClickCallBack(_ => open?.Invoke());
    }
}
