/*
 * Builds a row for each flag when shown, keeps the marked row in curSelectFlag, and on
 * confirmation sends its sn and hides.
 */
using msg;
using Stage;

namespace BrixGame;

/// <summary>The page on which the player chooses a flag.</summary>
public sealed class SettingFlagIconUI : SettingPage
{
    private GameButton? btnOk;
    private GameUIContainer? container;
    private FlagItemUI? curSelectFlag;

    public override void OnShow(object? param)
    {
        base.OnShow(param);
        container!.Clear();
        // The old row belongs to the list just cleared; if kept, it would be the one Choose takes
        // the mark from.
        curSelectFlag = null;
        foreach (var nation in ConfState.array)
        {
            var row = container.AddChild<FlagItemUI>();
            (row.ConfState, row.OnActSelect, row.IsSelect) = (nation, OnActSelect, false);
            if (nation.sn == PlayerInfo.Instance.ConfState?.sn)
                OnActSelect(row);
        }
    }

    protected override void OnInit()
    {
        base.OnInit();
        btnOk = Make<GameButton>("BG:queryBtn");
        btnOk?.AddClickCallBack(OnClickBtn);
        container = Make<GameUIContainer>("BG:Center:Mask:GridLayoutGroup");
    }

    private void OnActSelect(FlagItemUI row) => curSelectFlag = Choose(curSelectFlag, row);

    private void OnClickBtn(SceneObject clicked)
    {
        // Null when no flag matched the player's and none was clicked: the page then stays open
        // and nothing is sent.
        if (curSelectFlag?.ConfState is not { } nation)
            return;

        Functions.Net.Send.SafeInvoke(new CSModifyNation { Nation = nation.sn });
        Visible = false;
    }
}
