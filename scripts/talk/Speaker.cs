/*
 * Carries the looks of a line's writer, taken either from the player's own data or from a stored
 * chat, to the images that show him.
 */
namespace BrixGame;

/// <summary>Who has written a line, and how he is shown.</summary>
public sealed record Speaker(long Id, string Name, int Portrait, string Picture, int Nation, int Gender)
{
    /// <summary>
    /// Built anew at each reading, so it follows changes of the player's data. Gender is 0 for a
    /// man and 1 otherwise.
    /// </summary>
    public static Speaker Self
    {
        get
        {
            var player = PlayerInfo.Instance;
            return new Speaker(player.HumanId, player.GetPlayerName(), player.HeadSn, player.FaceBookHeadUrl, player.Nation, player.IsMan ? 0 : 1);
        }
    }

    public static Speaker Of(ChatLog chat) => new(chat.TargetId, chat.Name, chat.IconId, chat.FacebookUrl, chat.Country, chat.Gender);

    public void Show(GameImage? face, GameImage? ring)
    {
        HeadMod.Instance.GetPlayerHead(Portrait, $"{Id}", Picture, face);
        FriendUI.SetBgImgAccordingToGender(ring, Gender);
    }

    /// <summary>Opens his page.</summary>
    public void LookAt() => Functions.UI.ShowUI("UI-XinXi", new object[] { Id, nameof(msg.EVisitType.VisitChat) });
}
