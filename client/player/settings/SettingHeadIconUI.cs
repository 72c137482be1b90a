/*
 * Builds a row for each portrait when shown, keeps the marked row in curSelectFlag, and on
 * confirmation sends its sn and hides.
 */
using msg;
using Stage;

namespace BrixGame;

/// <summary>The page on which the player chooses a portrait.</summary>
public sealed class SettingHeadIconUI : SettingPage
{
    private GameButton? btnOk;
    private GameUIContainer? container;
    private HeadIconItemUI? curSelectFlag;

    public override void OnShow(object? param)
    {
        base.OnShow(param);
        container!.Clear();
        curSelectFlag = null;
        foreach (var portrait in ConfProfilePhoto.array)
        {
            var row = container.AddChild<HeadIconItemUI>();
            (row.ConfProfilePhoto, row.OnActSelect, row.IsSelect) = (portrait, OnActSelect, false);
            // The player's present portrait is marked by a direct call, which does not pass
            // through the level check in the row's own click.
            if (portrait.sn == PlayerInfo.Instance.ConfProfilePhoto?.sn)
                OnActSelect(row);
        }
    }

    protected override void OnInit()
    {
        base.OnInit();
        btnOk = Make<GameButton>("ChoosePortrait:BG:Select:queryBtn");
        btnOk?.AddClickCallBack(OnClickBtn);
        container = Make<GameUIContainer>("ChoosePortrait:BG:Select:Center:Mask:GridLayoutGroup");
    }

    private void OnActSelect(HeadIconItemUI row) => curSelectFlag = Choose(curSelectFlag, row);

    private void OnClickBtn(SceneObject clicked)
    {
        // Without a chosen row the button does nothing and the page stays open.
        if (curSelectFlag?.ConfProfilePhoto is not { } portrait)
            return;

        Functions.Net.Send.SafeInvoke(new CSSetHumanHead { HeadSn = portrait.sn });
        Visible = false;
    }
}
