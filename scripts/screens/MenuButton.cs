namespace BrixGame;

/// <summary>One way from the farm to something else. Until the player may go there, it tells when.</summary>
public sealed class MenuButton : FunOpenButton
{
    private GameImage? icon;

    public void Show(string picture, string screen, object? page)
    {
        icon?.Sprite = picture;
        icon?.SetGray(!isOpen);
        ClearClickCallback();
        AddClickCallBack(_ => Functions.UI.ShowUI(screen, page, true));
    }

    protected override void OnInit()
    {
        base.OnInit();
        icon = Make<GameImage>("Icon");
    }
}
