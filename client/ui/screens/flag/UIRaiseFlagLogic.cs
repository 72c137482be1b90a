/*
 * Runs the screen on which dust is scratched off the flag. OnInit shows the dust and hooks up the
 * callbacks; ScratchImageEnd hides it and sends the request to the server. Whether the dust is
 * still visible is the only record of success, and OnHide reads it to decide if the main house is
 * told.
 */
using System.Numerics;
using msg;
using Stage;

namespace BrixGame;

/// <summary>The farm's flag has gathered dust. When the player has rubbed it clean, it is raised.</summary>
[UILogicHandler(Template)]
public sealed class UIRaiseFlagLogic : UILogicBase
{
    private const string Template = "UI-ShengQi";
    private const int SmokeOrder = 1007;

    private GameScratchImage scratchImage = null!;
    private GameButton? CloseMe;
    private GameImage? ScratchFlagImage;
    private GameUIEffect? gameUIeffect;

    public override void OnInit()
    {
        scratchImage = Make<GameScratchImage>("Image:Bg:huichen")!;
        // The screen may have been used before, by another account too.
        scratchImage.Visible = true;
        scratchImage.SetDragAreaCenter(new Vector2(400, 250));
        scratchImage.SetScratchEndCallBack(ScratchImageEnd);

        CloseMe = Make<GameButton>("CloseMe");
        CloseMe?.AddClickCallBack(ClickCloseMe);

        ScratchFlagImage = Make<GameImage>("Image:Bg:Bird");
        ScratchFlagImage?.Visible = false;
        scratchImage.ScratchFlagImage = Make<GameImage>("Image:Bg:Bird");

        gameUIeffect = Make<GameUIEffect>("Image:Bg:Bird");
        gameUIeffect?.TemplateName = "e_ui_smoke_01";
        gameUIeffect?.SetScale(1, SmokeOrder);
        gameUIeffect?.Visible = false;
    }

    public override void OnHide()
    {
        base.OnHide();
        ScratchFlagImage?.SetVisible(false);
        // Closing the screen early leaves the dust visible, so the event is raised only after a
        // finished scratch.
        if (!scratchImage.Visible)
            Events.MainHouse.SetFlagInfo.SafeInvoke(true);
    }

    public override void Dispose()
    {
        gameUIeffect?.Dispose();
        base.Dispose();
    }

    private void ClickCloseMe(SceneObject sceneObject) => Functions.UI.HideUI(Template);

    private void ScratchImageEnd()
    {
        // A second finger may end its own drag after the first.
        if (!scratchImage.Visible)
            return;
        // Hidden before anything else, since this is what makes a second call return above and
        // lets OnHide report the flag.
        scratchImage.Visible = false;
        ScratchFlagImage?.SetVisible(false);
        Events.UITips.ShowTextTipsinCenter.SafeInvoke("OK！！");
        Functions.Net.Send.SafeInvoke(new CSRaiseFlag());
    }
}
