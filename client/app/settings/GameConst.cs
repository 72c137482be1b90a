using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>The game's tuning values and fixed names.</summary>
public static class GameConst
{
    public const string ClickButtonConfirmSoundName = "scene_sound_speed_02.wav";
    public const string ClickButtonSoundName = "ui_sound_open.wav";
    public const string ClickToggleSoundName = "ui_sound_change.wav";
    public const string ClickCloseButtonSoundName = "ui_sound_open.wav";
    public const string CommonOpenUISound = "ui_sound_open.wav";
    public const string CommonCloseUISound = "ui_sound_open.wav";
    public static int TargetFrameRate = 30;

    /// <summary>Where the camera starts on the farm.</summary>
    [ForScripts] public static Vector3 HeroTranInitPos = new(22.77f, -9.58f, -20);

    /// <summary>Where the camera starts when it comes by an advertisement.</summary>
    [ForScripts] public static Vector3 HeroTranInitPos_ByAds = new(17.04f, -14.25f, -20);

    /// <summary>The farm camera's zoom, as half the height of what it shows.</summary>
    [ForScripts] public static float CamerOrthographicSize = 4.9f;
    [ForScripts] public static float MinOrthographicSize = 3;
    [ForScripts] public static float MaxOrthographicSize = 8;

    /// <summary>How far the zoom may overshoot before it springs back.</summary>
    [ForScripts] public static float MinOrthographicSizeShow = 2;
    [ForScripts] public static float MaxOrthographicSizeShow = 9;

    /// <summary>Seconds that the sowing and harvest panel takes to open or close.</summary>
    [ForScripts] public static float MenuTweenAniTime = 0.1f;

    /// <summary>Euler angles of the sprites of buildings and crops.</summary>
    public static Vector3 CameraDirection = new(0, 0, 0);
    [ForScripts] public static string SpriteBuildingLayer = "SpriteBuild";
    [ForScripts] public static string ModelBuildingLayer = "ModelBuild";
    [ForScripts] public static string AnimalbuildingLayer = "AnimalLayer";
    public static string ExpIcon = "jingyanzhi-1.png";
    [ForScripts] public static string CoinIcon = "huobi-jinbi.png";
    public static string DiamondIcon = "huobi-zuanshi.png";

    /// <summary>The serial numbers that stand for experience, coins and diamonds instead of a thing in the depot.</summary>
    [ForScripts] public static int ExpItemSn = 3;
    [ForScripts] public static int CoinItemSn = 1;
    [ForScripts] public static int DiamondItemSn = 2;

    /// <summary>The tags around a quantity that is too small.</summary>
    [ForScripts] public static string MissingCountColor = "<color=#FF0000FF>";
    [ForScripts] public static string MissingCountColorEnd = "</color>";

    /// <summary>How high above its place a crop is let go.</summary>
    public static float DragEndCropOffsetYValue = 0.5f;

    /// <summary>The width of the band along the screen's edges in which a dragged building pushes the view, in UI units.</summary>
    [ForScripts] public static float BorderSize = 100;

    /// <summary>Seconds of a long tap.</summary>
    public static float LongTapTime = 0.5f;
    [ForScripts] public static float XBorderMaxValue = 50;
    [ForScripts] public static float XBorderMinValue = 0;
    [ForScripts] public static float YBorderMaxValue = 0;
    [ForScripts] public static float YBorderMinValue = -50;

    /// <summary>The map's size in world units; what stands on it is sorted by its place from top to bottom.</summary>
    [ForScripts] public static float MapSize = 40.96f;

    /// <summary>The band of the screen into which a moved building is brought.</summary>
    public const float BuildMoveScreenEdgeLowY = 400;
    public const float BuildMoveScreenXOffset = 50;
    public const float BuildMoveScreenEdgeHeightY = 600;

    /// <summary>The template of a construction site, and the sprite of a finished one, by width and height.</summary>
    [ForScripts] public static string InBuildingPrefix = "0706-jianzhuzhong-{0}x{1}";
    [ForScripts] public static string InBuildingFinishPrefix = "0707-jianzhuwancheng-{0}x{1}.png";

    /// <summary>The tints of a building that is being placed: on a free spot, and on a blocked one.</summary>
    public static Color CanBuildColor = new(0, 1, 0, 0.7f);
    public static Color NotCanBuildColor = new(1, 0.33f, 0, 0.7f);
}
