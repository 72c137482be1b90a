namespace BrixGame;

/// <summary>The dot of one page below a list that shows a page at a time.</summary>
[ForScripts]
public class PageMark : GameUIComponent
{
    private GameImage? SelectImage;

    /// <summary>Prepares the dot for a page; it is not yet the page that is seen.</summary>
    public void UpdateInfo(int index) => SelectImage?.Visible = false;

    /// <summary>Marks the page that is seen.</summary>
    public void SetSelectFlag(bool flag)
    {
        if (SelectImage is not null && SelectImage.CachedVisible != flag)
            SelectImage.Visible = flag;
    }

    protected override void OnInit()
    {
        base.OnInit();
        SelectImage = Make<GameImage>("Button:Image");
    }
}
