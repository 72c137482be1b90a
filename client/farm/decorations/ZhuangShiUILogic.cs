/*
 * Shows storage and rotate buttons at a building's place on the screen and sends the player's
 * choice to the server. OnShow takes a DecorationUIConfig, which decides the buttons and supplies
 * the id for both messages. While shown, the panel listens to the ZhuangShiLogic events, through
 * which other code moves or hides it; OnHide stops that.
 */
using System.Numerics;
using msg;
using Stage;

namespace BrixGame;

/// <summary>Two buttons over a building that the player has lifted: put it into storage, or turn it around.</summary>
[UILogicHandler("UI-zhuangshi")]
public class ZhuangShiUILogic : UILogicBase
{
    private const string Template = "UI-zhuangshi";
    private const int RoomForBoth = 20;
    private const int RoomForOne = 70;

    private GameUIComponent RootCompoent = null!, StorageCompoent = null!, RotateCompoent = null!;
    private HorizontalLayoutGroup horizonLG = null!;
    private DecorationUIConfig CacheConfig = null!;

    public override void OnInit()
    {
        // Not the base's: a tap beside the buttons is meant for the farm.
        RootCompoent = Make<GameUIComponent>("OperationRoot:Image")!;
        StorageCompoent = Make<GameUIComponent>("OperationRoot:Image:HorizontalGroup:OperationItem")!;
        RotateCompoent = Make<GameUIComponent>("OperationRoot:Image:HorizontalGroup:OperationItem1")!;
        Make<GameButton>("OperationRoot:Image:HorizontalGroup:OperationItem:Image")!.AddClickCallBack(ClickStorageButton);
        Make<GameButton>("OperationRoot:Image:HorizontalGroup:OperationItem1:Image")!.AddClickCallBack(ClickRotateButton);
        horizonLG = Make<GameUIComponent>("OperationRoot:Image:HorizontalGroup")!.GetComponent<HorizontalLayoutGroup>()!;
    }

    public override void OnShow(object? param)
    {
        base.OnShow(param);
        Events.ZhuangShiLogic.SynchronizePosition += SynchronizePosition;
        Events.ZhuangShiLogic.HideZhuangShiUI += HideZhuangShiUI;
        // The parameter is required: null passes the cast but fails on the next line.
        CacheConfig = (DecorationUIConfig)param!;
        RotateCompoent.Visible = CacheConfig.CanRotate;
        StorageCompoent.Visible = CacheConfig.CanStorage;
        // The left padding is 20 with both buttons and 70 otherwise, to suit the narrower content.
        horizonLG.Padding = horizonLG.Padding with { Left = CacheConfig is { CanRotate: true, CanStorage: true } ? RoomForBoth : RoomForOne };
        SynchronizePosition(CacheConfig.Position);
    }

    public override void OnHide()
    {
        base.OnHide();
        // Pairs with the subscription in OnShow, so a hidden panel no longer reacts and showing it
        // again does not add handlers twice.
        Events.ZhuangShiLogic.SynchronizePosition -= SynchronizePosition;
        Events.ZhuangShiLogic.HideZhuangShiUI -= HideZhuangShiUI;
    }

    /// <summary>Follows the building, but never out of the window.</summary>
    /// <param name="position">On the screen, in pixels.</param>
    public void SynchronizePosition(Vector3 position)
    {
        // Pixels divided by the scale give canvas units. With a 200 by 100 root, scale 2 and a
        // 1600 by 900 screen, x stays within 100 to 700 and y within 0 to 350, so pixel (1500,
        // 880) becomes (750, 440) and is held at (700, 350).
        var (size, scale) = (RootCompoent.Widget!.Size, Canvas!.ScaleFactor);
        var lowest = new Vector2(size.X / 2, 0);
        var highest = Screen.Size / scale - new Vector2(size.X / 2, size.Y);
        RootCompoent.UIPosition = Vector2.Clamp(new Vector2(position.X, position.Y) / scale, lowest, highest);
    }

    public void HideZhuangShiUI() => Functions.UI.HideUI(Template);

    private void ClickStorageButton(SceneObject go)
    {
        Functions.Net.Send.SafeInvoke(new CSBuildingRecycle { Id = CacheConfig.BuildId });
        // Closes at once, without waiting for an answer.
        HideZhuangShiUI();
    }

    /// <summary>
    /// Leaves the buttons up, so the building can be turned again.
    /// </summary>
    private void ClickRotateButton(SceneObject go) => Functions.Net.Send.SafeInvoke(new CSBuildingRotate { Id = CacheConfig.BuildId });
}
