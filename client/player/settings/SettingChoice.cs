namespace BrixGame;

/// <summary>One of the rows of a page, of which one is marked.</summary>
public abstract class SettingChoice : GameUIComponent
{
    protected GameImage? imgSelect;

    private bool isSelect;

    public bool IsSelect
    {
        get => isSelect;
        set
        {
            isSelect = value;
            imgSelect?.Visible = value;
        }
    }
}
