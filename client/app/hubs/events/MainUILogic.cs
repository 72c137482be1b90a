using System.Numerics;
using Utils;

namespace BrixGame.Events;

/// <summary>Pages and effects of the main screen.</summary>
[ForScripts]
public static class MainUILogic
{
    public static SafeAction<CommonSpeedUpConfig> ShowAcceleratePage;
    public static SafeAction<CommonSpeedUpConfig> ShowAcceleratePageByCommon;
    public static SafeAction HideAcceleratePage;
    public static SafeAction ShowGranaryPage;
    public static SafeAction ShowGoodsPage;

    /// <summary>A reward has arrived at the granary. An animation keeps the handlers that stand here when it starts.</summary>
    public static SafeAction<int> GranaryRewardItem;

    /// <summary>A reward has arrived at the goods store. An animation keeps the handlers that stand here when it starts.</summary>
    public static SafeAction<int> GoodsRewardItem;

    [NativeOnly] public static SafeAction HideGranaryPage;
    public static SafeAction<int> AddExpBYUItween;
    public static SafeAction<int> AddCoinBYUItween;
    public static SafeAction<int> AddDiamondBYUItween;

    /// <summary>Arguments: screen position, seconds until the long tap is complete.</summary>
    public static SafeAction<Vector2, float> ShowLongTapProgress;

    public static SafeAction HideLongTapProgress;
    public static SafeAction CheckBuildRedPoint;
    public static SafeFunc<bool> CheckIsInMyHome;
    public static SafeFunc<long> GetCurInMainHomePlayerId;
    public static SafeAction ShowGM;
}
