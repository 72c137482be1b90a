namespace BrixGame;

/// <summary>A check box with a sign that counts what waits behind it.</summary>
[ForScripts]
public class GameIndicateCheckBox : GameCheckBox
{
    private Badge badge = null!;

    public void ShowSign(bool show, int num) => badge.Show(show, num);

    protected override void OnInit()
    {
        base.OnInit();
        badge = new Badge(this);
    }
}
