namespace BrixGame;

/// <summary>A button with a sign that counts what waits behind it.</summary>
[ForScripts]
public class GameIndicateButton : GameButton
{
    private Badge badge = null!;

    public int Number => badge.Number;

    public void ShowSign(bool show, int num) => badge.Show(show, num);

    protected override void OnInit()
    {
        base.OnInit();
        badge = new Badge(this);
    }
}
