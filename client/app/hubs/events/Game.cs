using System.Numerics;
using Utils;

namespace BrixGame.Events;

/// <summary>What concerns the whole game: clicks, the camera, visits, accounts, purchases and the comic.</summary>
[ForScripts]
public static class Game
{
    public static SafeAction LoginEndLoadScene;
    public static SafeAction UserClickTerrain;
    public static SafeAction<BrixGame.Building> UserClickBuilding;
    public static SafeAction UserDragScene;
    public static SafeAction ClearOperationUI;

    /// <summary>A dragged object is near the screen's border: move the camera steadily in this direction.</summary>
    public static SafeAction<Vector2> MoveUniformSpeed;

    public static SafeAction StopMoveUniformSpeed;
    public static SafeAction<bool> SetSmoothMode;
    public static SafeFunc<bool> GetSmoothMode;
    public static SafeAction RevertCameraToDefault;
    public static SafeAction LogicExecuteEnd;
    public static SafeAction BuildingLoadEnd;

    /// <summary>Arguments: player id, the screen that it was asked from.</summary>
    public static SafeAction<long, int> VisitNeighborHome;

    [NativeOnly] public static SafeAction EntryNeighborHome;
    public static SafeAction GoMyselfHome;
    public static SafeAction<bool> PlayerHomeChange;
    public static SafeAction SetCamera2AdsState;
    public static SafeAction SetCamera2HouseState;
    public static SafeFunc<bool, float> GetMainCameraOrthSize;
    public static SafeAction<int> RefreshCloudInfo;
    public static SafeAction ReLoginLogicServer;
    public static SafeAction OnActSDKSwitchAccount;
    public static SafeAction onActSDKAgainLogin;
    public static SafeAction ClearGameData;
    public static SafeAction FakeReLoadScene;
    public static SafeAction<object?> ReConnectGame;

    /// <summary>Arguments: whether the purchase succeeded, the product.</summary>
    public static SafeAction<bool, ConfPayCharge> OnActPayResult;

    public static SafeAction<bool> OnActSaveComic;

    /// <summary>Whether the opening comic is due, so that its bundle is loaded with the rest.</summary>
    public static SafeFunc<bool> IsNeedPlayComic;
}
