namespace BrixGame;

/// <summary>Stands over a piece of land and tells from which level it can be had.</summary>
[ForScripts]
public class UnLockAreaHeadUI : GameUIComponent
{
    private GameLabel? Name;

    public void SetInfo(int level) => Name?.Text = LocaleMod.GetTextOr("LandLevel", "LV.{0}\n UNLOCK", level);

    protected override void OnInit()
    {
        base.OnInit();
        Name = Make<GameLabel>("BG:Text");
    }
}
