namespace BrixGame;

/// <summary>How players are shown wherever they turn up.</summary>
public static class FriendUI
{
    public const string MaleImg2 = "touxiang-tp01.png";
    public const string FemaleImg2 = "touxiang-tp04.png";

    /// <summary>Puts a small frame around a portrait.</summary>
    /// <param name="gender">0 for men.</param>
    public static void SetBgImgAccordingToGender2(GameImage? image, int gender) => image?.Sprite = gender == 0 ? MaleImg2 : FemaleImg2;
}
