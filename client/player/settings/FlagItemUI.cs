/*
 * Draws one ConfState as an icon with its acronym and hands itself to OnActSelect when the icon is
 * clicked.
 */
namespace BrixGame;

/// <summary>A flag that can be chosen.</summary>
public sealed class FlagItemUI : SettingChoice
{
    public Action<FlagItemUI>? OnActSelect;

    private GameButton? btnIcon;
    private GameImage? imgIcon;
    private GameLabel? lbName;
    private ConfState? conf;

    /// <summary>
    /// Set it after OnInit: until the parts are made, the writes to them are skipped without an
    /// error.
    /// </summary>
    public ConfState? ConfState
    {
        get => conf;
        set
        {
            conf = value;
            imgIcon?.Sprite = value?.Icon ?? "";
            lbName?.Text = value?.AcronymName;
        }
    }

    protected override void OnInit()
    {
        base.OnInit();
        btnIcon = Make<GameButton>("Icon");
        imgIcon = Make<GameImage>("Icon");
        lbName = Make<GameLabel>("Icon:Name");
        imgSelect = Make<GameImage>("Click");
        btnIcon?.AddClickCallBack(_ => OnActSelect?.Invoke(this));
    }
}
