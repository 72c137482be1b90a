using System.Globalization;
using Stage;
using Utils;

namespace BrixGame;

/// <summary>Somebody in a list of targets. A row has two faces, a friend's and a raider's, and shows one of them.</summary>
/// <typeparam name="TTarget">How the server tells of a player.</typeparam>
public abstract class RaidRow<TTarget> : GameUIComponent
    where TTarget : class
{
    protected GameUIComponent? uiRootFriend, uiRootRevenge;

    private GameImage? imgGenderMan, imgGenderWoman, imgFlag;
    private GameLabel? lbLevel, lbName;
    private GameButton? btnAtk;

    /// <summary>The player wants to raid this one.</summary>
    public SafeAction<TTarget?> OnActClickAtk;

    public TTarget? dInfo { get; private set; }

    /// <summary>One of the game's own portraits: a list fetches no pictures from the web.</summary>
    protected GameImage? imgIcon { get; private set; }

    /// <summary>The face whose parts the row fills.</summary>
    protected virtual GameUIComponent? _UIRoot => uiRootFriend;

    public void SetPetFriendType(PET_FRIEND_TYPE type)
    {
        if (!Enum.IsDefined(type))
            return;

        uiRootFriend?.Visible = type == PET_FRIEND_TYPE.Friend;
        uiRootRevenge?.Visible = type == PET_FRIEND_TYPE.Revenge;
    }

    public void UpdateInfo(TTarget target)
    {
        dInfo = target;
        var (name, level, nation, gender, portrait) = Read(target);
        lbName?.Text = AdvancedText.Escape(name ?? "");
        lbLevel?.Text = level.ToString(CultureInfo.InvariantCulture);
        if (ConfState.Get(nation) is { } state)
            imgFlag?.Sprite = state.Icon;
        setGender(PlayerInfo.GetIsMan(gender));
        HeadMod.Instance.GetPlayerHead(portrait, imgIcon);
        _UpdateInfo(target);
    }

    public void setGender(bool isMan)
    {
        imgGenderMan?.Visible = isMan;
        imgGenderWoman?.Visible = !isMan;
    }

    protected override void OnInit()
    {
        base.OnInit();
        uiRootFriend = Make<GameUIComponent>("Friend");
        uiRootRevenge = Make<GameUIComponent>("Revenge");
        if (_UIRoot?.sceneObject is { } face)
            FindParts(face);
        SetPetFriendType(PET_FRIEND_TYPE.Null);
    }

    protected abstract (string Name, int Level, int Nation, int Gender, int Portrait) Read(TTarget target);

    /// <summary>Shows what only this kind of row tells.</summary>
    protected virtual void _UpdateInfo(TTarget target)
    {
    }

    private void FindParts(SceneObject face)
    {
        imgIcon = Make<GameImage>("Head", face);
        imgGenderMan = Make<GameImage>("Head:kuangM", face);
        imgGenderWoman = Make<GameImage>("Head:kuangW", face);
        lbLevel = Make<GameLabel>("BG:LV", face);
        imgFlag = Make<GameImage>("Flag", face);
        lbName = Make<GameLabel>("Name", face);
        btnAtk = Make<GameButton>("AtkBtn", face);
        btnAtk?.ClearClickCallback();
        btnAtk?.AddClickCallBack(_ => OnActClickAtk.SafeInvoke(dInfo));
    }
}
