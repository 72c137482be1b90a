namespace BrixGame;

/// <summary>One way from the farm to something else. Until the player may go there, it tells when.</summary>
public static class MenuButton
{
    public static void Show(FunOpenButton button, string picture, string screen, object? page)
    {
        var icon = button.Make<GameImage>("Icon");
        icon?.Sprite = picture;
        icon?.SetGray(!button.isOpen);
        button.ClearClickCallback();
        button.AddClickCallBack(_ =>
        {
            if (Raids.IsRaid(screen))
                Raids.SetOut(screen);
            else
                Functions.UI.ShowUI(screen, page, true);
        });
    }
}
