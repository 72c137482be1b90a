namespace BrixGame;

/// <summary>Shows the players' portraits.</summary>
public class HeadMod
{
    public static HeadMod Instance { get; } = new();

    /// <summary>Puts a player's portrait on an image that is seen.</summary>
    /// <param name="sn">The number of a portrait that comes with the game.</param>
    public void GetPlayerHead(int sn, string humanId, string url, GameImage? img)
    {
        if (img is { Visible: true })
            img.Sprite = ConfProfilePhoto.Get(sn)?.Icon ?? "";
    }
}
