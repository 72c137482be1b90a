using msg;
using Stage;

namespace BrixGame;

/// <content>A raid by another player, of which the owner is to take note.</content>
public partial class Block
{
    /// <summary>The kind of harvest by which the server hears that the owner has taken note.</summary>
    private const int TakeNote = 2;

    private const int RaidSucceeded = 10606;
    private const int RaidFailed = 10607;

    private new CropStealTips? headUI;

    /// <summary>The raid that the owner has not taken note of yet.</summary>
    public DBuildStealInfo? StealInfo { get; private set; }

    public string HeadUITemplateName_block => "Head-toucaiIcon";

    public Type HeadUIType_block => typeof(CropStealTips);

    /// <summary>Shows over the plot who was there.</summary>
    public void ShowUIBlock(DBuildStealInfo info)
    {
        StealInfo = info;
        ShowUIBlock();
    }

    public void ShowUIBlock()
    {
        // A plot that is still loading shows it when it stands there.
        if (StealInfo is null || !DisplayObj)
            return;

        if (headUI is not null)
        {
            SetHeadUIInfo_block(needManage: false);
            return;
        }

        headUI = Functions.UI.GetHeadUI.SafeInvoke(HeadUIType_block) as CropStealTips;
        if (headUI is not null)
            SetHeadUIInfo_block(needManage: true);
        else
            DisplayObjCacheMgr.Instance.GetOrLoadAsset(HeadUITemplateName_block, MakeHeadUI_block);
    }

    public void ReleaseHeadUI_block()
    {
        if (headUI is not null)
            Functions.UI.FreeHeadUIComponent.SafeInvoke(ObjectId, headUI);
        headUI = null;
    }

    /// <summary>The owner takes note of the raid.</summary>
    public void ClickHeadAct()
    {
        if (StealInfo is not { } raid)
            return;

        Functions.Net.Send.SafeInvoke(new CSSoilPlantMature { SoilId = ObjectId, Type = TakeNote });
        ReleaseHeadUI_block();
        if (ConfStr.Get(raid.Result ? RaidSucceeded : RaidFailed) is { } text)
            Events.UITips.ShowTextTipsinCenter.SafeInvoke(string.Format(text.strContent, AdvancedText.Escape(raid.HumanName ?? "")));
        StealInfo = null;
    }

    private void MakeHeadUI_block(string name, StageObject? thing)
    {
        // The owner may have taken note, or left, while it was loading.
        if (StealInfo is null || headUI is not null || !DisplayObj || thing is not SceneObject widget)
        {
            DisplayObjCacheMgr.Instance.ReleaseAsset(name, thing);
            return;
        }

        headUI = GameUIComponent.Make<CropStealTips>(widget, null, null);
        SetHeadUIInfo_block(needManage: true);
        widget.SetActive(true);
    }

    private void SetHeadUIInfo_block(bool needManage)
    {
        if (needManage)
            ManageMark(headUI!, HeadUIType_block, canRayCast: true);

        headUI!.SetInfo(StealInfo!, ClickHeadAct);
    }
}
