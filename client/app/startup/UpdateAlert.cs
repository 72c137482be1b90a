/*
 * Finds its label and button in OnInit, shows the download size through SetInfo, and on a click
 * starts the download and hides itself.
 */
using BrixEngine;

namespace BrixGame;

/// <summary>Asks the player before new content is downloaded, and says how much it is.</summary>
public sealed class UpdateAlert : GameUIComponent
{
    private GameLabel? lbText;
    private GameUIComponent? btnConfirm;

    protected override void OnInit()
    {
        base.OnInit();
        lbText = Make<GameLabel>("bg:Text02");
        btnConfirm = Make<GameUIComponent>("bg:Button");
        btnConfirm?.AddClickCallBack(_ => Confirm());
    }

    public void SetInfo(int total)
    {
        // Before OnInit has found the label this does nothing, and the text is not kept for later.
        if (lbText is not null)
            lbText.Text = $"{LoadingScreen.NewVersionDownTipStr}<color=#FF4040FF>{LocaleMod.BytesChange(total)}</color>";
    }

    private void Confirm()
    {
        BrixRootCore.ResMgr.GoGetWWWFromServer();
        Visible = false;
    }
}
