namespace BrixGame;

/// <summary>A check box that a tap anywhere on it turns over.</summary>
[ForScripts]
public class GameToggleButton : GameCheckBox
{
    protected override void OnInit()
    {
        base.OnInit();
        AddClickCallBack(_ => Invert());
    }
}
