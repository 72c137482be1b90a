namespace BrixGame;

/// <summary>The frames around portraits. A gender of 0 is a man's.</summary>
[ForScripts]
public static class FriendUI
{
    public const string MaleImg = "touxiang-tp03.png";
    public const string FemaleImg = "touxiang-tp06.png";
    public const string MaleImg2 = "touxiang-tp01.png";
    public const string FemaleImg2 = "touxiang-tp04.png";

    /// <summary>Puts a ring around a portrait in a list or on a page.</summary>
    public static void SetBgImgAccordingToGender(GameImage? image, int gender) => image?.Sprite = PlayerInfo.GetIsMan(gender) ? MaleImg : FemaleImg;

    /// <summary>Puts a small frame around a portrait on the farm.</summary>
    public static void SetBgImgAccordingToGender2(GameImage? image, int gender) => image?.Sprite = PlayerInfo.GetIsMan(gender) ? MaleImg2 : FemaleImg2;
}
