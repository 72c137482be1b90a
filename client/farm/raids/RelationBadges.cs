namespace BrixGame;

/// <summary>How well the player knows a friend: by talking, by helping and by trading. What has not begun is grey.</summary>
/// <param name="face">The part of a row in which the three pictures stand.</param>
internal sealed class RelationBadges(GameUIComponent? face)
{
    /// <summary>The lowest rows of <see cref="ConfFriends"/>.</summary>
    private const int FirstChat = 10001, FirstHelp = 20001, FirstTrade = 30001;

    private readonly GameImage? imgRelationShip1 = face?.Make<GameImage>("Button:HLG:Image01");
    private readonly GameImage? imgRelationShip2 = face?.Make<GameImage>("Button:HLG:Image02");
    private readonly GameImage? imgRelationShip3 = face?.Make<GameImage>("Button:HLG:Image03");

    public void Show(int chatSn, int helpSn, int buySn)
    {
        Show(imgRelationShip1, chatSn, FirstChat);
        Show(imgRelationShip2, helpSn, FirstHelp);
        Show(imgRelationShip3, buySn, FirstTrade);
    }

    private static void Show(GameImage? badge, int sn, int first)
    {
        if (ConfFriends.Get(sn == 0 ? first : sn) is not { } row)
            return;

        badge?.Sprite = row.Icon;
        badge?.SetGray(sn == 0);
    }
}
