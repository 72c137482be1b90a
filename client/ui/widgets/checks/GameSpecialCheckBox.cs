namespace BrixGame;

/// <summary>A check box with a picture of its own for each state, which changes when the game says so.</summary>
[ForScripts]
public class GameSpecialCheckBox : GameIndicateCheckBox
{
    private GameImage? normalSprite, selectSprite;

    public override bool Checked
    {
        get => base.Checked;
        set
        {
            base.Checked = value;
            selectSprite?.Visible = value;
            normalSprite?.Visible = !value;
        }
    }

    protected override void OnInit()
    {
        base.OnInit();
        normalSprite = MakeOptional<GameImage>("Background");
        selectSprite = MakeOptional<GameImage>("Checkmark");
        AddClickCallBack(_ => Invert());
    }
}
