namespace BrixGame;

/// <summary>A portrait with its two frames, of which the one for the player's gender is shown.</summary>
internal sealed class FramedPortrait(GameImage? face, GameImage? imgGenderMan, GameImage? imgGenderWoman)
{
    public void ShowOwn(int sn)
    {
        HeadMod.Instance.GetOwnHead(sn, face);
        setGender(PlayerInfo.Instance.IsMan);
    }

    public void Show(int sn, long player, string url, int gender)
    {
        HeadMod.Instance.GetPlayerHead(sn, player.Written(), url, face);
        setGender(PlayerInfo.GetIsMan(gender));
    }

    public void setGender(bool isMan)
    {
        imgGenderMan?.Visible = isMan;
        imgGenderWoman?.Visible = !isMan;
    }
}
