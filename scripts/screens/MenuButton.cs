using msg;

namespace BrixGame;

/// <summary>One way from the farm to something else. Until the player may go there, it tells when.</summary>
public static class MenuButton
{
    /// <param name="owner">The screen, which takes back its handlers with <see cref="Server.Off"/>.</param>
    public static void Show(UILogicBase owner, FunOpenButton button, string picture, string screen, object? page)
    {
        var icon = button.Make<GameImage>("Icon");
        icon?.Sprite = picture;
        Tint();
        Server.On<SCFunctionOpenSn>(owner, _ => Tint());
        Server.On<SCFunctionOpenNewSn>(owner, _ => Tint());
        button.ClearClickCallback();
        button.AddClickCallBack(_ =>
        {
            if (Raids.IsRaid(screen))
                Raids.SetOut(screen);
            else
                Functions.UI.ShowUI(screen, page, true);
        });

        void Tint() => icon?.SetGray(!button.isOpen);
    }
}
