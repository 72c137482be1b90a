namespace BrixGame;

/// <summary>A page that lies over the list of settings until it is closed.</summary>
public abstract class SettingPage : GameUIComponent
{
    protected override void OnInit()
    {
        base.OnInit();
        SetShadeID("Button");
        SetCloseBtnID("BG:Top:CloseBtn");
    }

    /// <summary>Moves the mark from the row that was chosen to another one, and answers that.</summary>
    protected static T Choose<T>(T? chosen, T row) where T : SettingChoice
    {
        if (row == chosen)
            return row;

        chosen?.IsSelect = false;
        row.IsSelect = true;
        return row;
    }
}
