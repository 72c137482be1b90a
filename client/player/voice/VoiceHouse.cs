/*
 * Draws a house that holds a spoken message and opens the message screen for it. Once its picture
 * has loaded, ShowMessage starts the animations if there is a message and, at a neighbour's, puts
 * up the head mark, taken from GetHeadUI or loaded as an asset. Clicks and the static VoiceHouse
 * events reach it from outside, the latter from the constructor until Dispose. What it shows
 * depends on HasMessage, read from the record in _mDSpker.
 */
using BrixEngine;
using msg;
using Stage;

namespace BrixGame;

/// <summary>The building in which a player leaves a spoken message for visitors.</summary>
[ForScripts]
public sealed class VoiceHouse : Building
{
    private const int NothingToSay = 10604;

    private DSpker? _mDSpker;
    private FarmParticle? _Effect;
    private new VoiceHeadTips? headUI;

    public VoiceHouse(ConfBuildingBasics conf, bool isSelf)
        : base(conf)
    {
        IsSelf = isSelf;
        // These static events hold on to the house until Dispose takes the handlers off.
        // UpdateVoiceInfo is for the player's own house alone, so a new recording does not change
        // a neighbour's.
        Events.VoiceHouse.GetVoiceHouseId += GetVoiceHouseId;
        Events.VoiceHouse.PlayVoiceInNeighborHouse += PlayVoiceInNeighborHouse;
        if (isSelf)
            Events.VoiceHouse.UpdateVoiceInfo += UpdateVoiceInfo;
    }

    public override bool IsNeedAddCollider
    {
        get => true;
        set { }
    }

    public override string HeadUITemplateName => "Head-yuyinIcon";

    public override Type HeadUIType => typeof(VoiceHeadTips);

    /// <summary>
    /// Parsed anew at each reading, so it follows _mDSpker at once. "abc|3" counts as a message;
    /// null, malformed text and "abc|0" do not.
    /// </summary>
    private bool HasMessage => VoiceMessage.FromHouse(_mDSpker?.Msg) is not null;

    public void UpdateDSpker(DSpker? record) => _mDSpker = record;

    public long GetVoiceHouseId() => ObjectId;

    public override void ClickBuilding()
    {
        base.ClickBuilding();
        // A neighbour's silent house gives a tip and one with a message opens; the player's own
        // opens with or without a message, provided CheckBuildingValid agrees.
        if (!IsSelf && !HasMessage)
            Events.UITips.ShowTextTipsinCenter.SafeInvoke(ConfStr.Get(NothingToSay)?.strContent ?? "");
        else if (!IsSelf || CheckBuildingValid())
            OpenScreen();
    }

    public override void ShowUI()
    {
        if (headUI is not null)
        {
            SetHeadUIInfo(needManage: false);
            return;
        }

        headUI = Functions.UI.GetHeadUI.SafeInvoke(HeadUIType) as VoiceHeadTips;
        if (headUI is not null)
            SetHeadUIInfo(needManage: true);
        else
            BrixRootCore.ResMgr.GetAsset(HeadUITemplateName, MakeHeadUI, LoadPriority.MostPrior);
    }

    public override void SetHeadUIInfo(bool needManage)
    {
        if (headUI is null)
            return;

        if (needManage)
            ManageMark(headUI, HeadUIType);

        headUI.SetInfo(HasMessage);
    }

    public override void ReleaseHeadUI()
    {
        if (headUI is not null)
            Functions.UI.FreeHeadUIComponent.SafeInvoke(ObjectId, headUI);
        headUI = null;
    }

    public override void Dispose()
    {
        // The house's own object is used again: the effect must not stay on it.
        _Effect?.Dispose();
        _Effect = null;
        base.Dispose();
        Events.VoiceHouse.GetVoiceHouseId -= GetVoiceHouseId;
        Events.VoiceHouse.PlayVoiceInNeighborHouse -= PlayVoiceInNeighborHouse;
        Events.VoiceHouse.UpdateVoiceInfo -= UpdateVoiceInfo;
    }

    protected override void OnLoad3DRes(string name, StageObject? thing)
    {
        base.OnLoad3DRes(name, thing);
        ShowMessage();
    }

    protected override void OnLoad2DRes(string name, StageObject? thing)
    {
        base.OnLoad2DRes(name, thing);
        ShowMessage();
    }

    private new void MakeHeadUI(string name, StageObject? thing)
    {
        // The visitor may have gone home while it was loading.
        if (!DisplayObj || headUI is not null || thing is not SceneObject mark)
        {
            // A mark that is not needed is given back. Two calls of ShowUI before the asset has
            // come start two loads, and once the first has made the mark, the second ends here.
            BrixRootCore.ResMgr.ReleaseAsset(name, thing);
            return;
        }

        headUI = GameUIComponent.Make<VoiceHeadTips>(mark, null, null);
        SetHeadUIInfo(needManage: true);
        mark.SetActive(true);
    }

    private void ShowMessage()
    {
        if (!DisplayObj)
            return;

        if (HasMessage)
            Sing();
        if (!IsSelf)
            ShowUI();
    }

    private void Sing()
    {
        foreach (var animation in AnimationImageArray)
            animation.PlayStart();
        PlayVoiceAni();
    }

    private void PlayVoiceAni()
    {
        if (SetUpUtils.DisAllPaticle || !DisplayObj)
            return;

        // Both load callbacks can lead here, so an effect that exists already is used again
        // instead of a second one being attached.
        if (_Effect is not null)
        {
            _Effect.RestInfo();
            return;
        }

        _Effect = new FarmParticle("e_b_liushengji", DisplayObj!.Transform);
        _Effect.Load();
    }

    private void PlayVoiceInNeighborHouse()
    {
        if (HasMessage)
            OpenScreen();
    }

    private void UpdateVoiceInfo(string message)
    {
        // Taken before the record changes, since HasMessage reads it. Going from none to a message
        // starts the animations; replacing one message by another does not start them again.
        var wasSilent = !HasMessage;
        (_mDSpker ??= new DSpker()).Msg = message;
        if (wasSilent && HasMessage)
            Sing();
    }

    private void OpenScreen() => Functions.UI.ShowUI(VoiceMessageUILogic.Template, _mDSpker?.Msg ?? "");
}
