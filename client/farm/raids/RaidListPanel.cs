using msg;
using Utils;

namespace BrixGame;

/// <summary>Whom to raid: a tab of friends, and one of those who have raided the player. Pig and dragon have one each.</summary>
/// <typeparam name="TTarget">How the server tells of a player.</typeparam>
public abstract class RaidListPanel<TTarget> : GameCanvasUIComponent
    where TTarget : class
{
    /// <summary>The lists as the server counts them, which is not the order of the tabs.</summary>
    private const int RevengeList = 1, FriendList = 2;

    private GameUIComponent? uiNullListMsg, friendsclicked_guc, sevengeclicked_guc;
    private GameButton? btnFriends, btnRevenge;
    private GameUIContainer? container;
    private GameLabel? lbDes;
    private PET_FRIEND_TYPE friendType = PET_FRIEND_TYPE.Null;

    /// <summary>A target has been picked on a tab.</summary>
    public SafeAction<TTarget?, PET_FRIEND_TYPE> OnActClickAtk;

    public int SendType => friendType == PET_FRIEND_TYPE.Friend ? FriendList : RevengeList;

    /// <summary>The message that brings a list, and what takes it.</summary>
    protected abstract (int Id, Action<object> Handler) Answer { get; }

    /// <summary>Opens a tab and asks for its list, unless it is the open one.</summary>
    public void SetFriendType(PET_FRIEND_TYPE type)
    {
        if (type == friendType)
            return;

        if (type is PET_FRIEND_TYPE.Friend or PET_FRIEND_TYPE.Revenge)
        {
            var isFriends = type == PET_FRIEND_TYPE.Friend;
            friendsclicked_guc?.Visible = isFriends;
            sevengeclicked_guc?.Visible = !isFriends;
            lbDes?.Text = LocaleMod.GetString(isFriends ? "chongwu_friend_des" : "chongwu_revenge_des");
        }

        // Nobody of the other tab may be picked in the name of this one.
        container?.Clear();
        uiNullListMsg?.Visible = false;
        friendType = type;
        Functions.Net.Send.SafeInvoke(Query());
    }

    public void UpdateInfo(List<TTarget>? targets)
    {
        container?.Clear();
        uiNullListMsg?.Visible = targets is not { Count: > 0 };
        if (container is null || friendType == PET_FRIEND_TYPE.Null)
            return;

        foreach (var target in targets ?? [])
        {
            var row = friendType == PET_FRIEND_TYPE.Friend ? AddFriend(container) : AddRaider(container);
            row.SetPetFriendType(friendType);
            row.UpdateInfo(target);
            row.OnActClickAtk += onActClickAtk;
        }
    }

    public override void Dispose()
    {
        base.Dispose();
        MsgHandler.UnReg(Answer.Id, Answer.Handler);
    }

    protected override void OnInit()
    {
        base.OnInit();
        MsgHandler.Reg(Answer.Id, Answer.Handler);
        SetShadeID("Button");
        SetCloseBtnID("Image:Top:HelpBtn");
        uiNullListMsg = Make<GameUIComponent>("Image:Center:nulllist");
        uiNullListMsg?.Visible = false;
        container = Make<GameUIContainer>("Image:Center:Mask:VerticalLayoutGroup");
        lbDes = Make<GameLabel>("Image:Top:Text");
        lbDes?.Text = "";
        btnFriends = Make<GameButton>("Image:Top:Label:HorizontalGroup:Friends:Image");
        btnFriends?.AddClickCallBack(_ => SetFriendType(PET_FRIEND_TYPE.Friend));
        friendsclicked_guc = Make<GameUIComponent>("Image:Top:Label:HorizontalGroup:Friends:Image:BackGround:Click");
        btnRevenge = Make<GameButton>("Image:Top:Label:HorizontalGroup:Revenge:Image");
        btnRevenge?.AddClickCallBack(_ => SetFriendType(PET_FRIEND_TYPE.Revenge));
        sevengeclicked_guc = Make<GameUIComponent>("Image:Top:Label:HorizontalGroup:Revenge:Image:BackGround:Click");
    }

    /// <summary>The request for the list of <see cref="SendType"/>.</summary>
    protected abstract IMessageBase Query();

    protected abstract RaidRow<TTarget> AddFriend(GameUIContainer rows);

    protected abstract RaidRow<TTarget> AddRaider(GameUIContainer rows);

    private void onActClickAtk(TTarget? target)
    {
        OnActClickAtk.SafeInvoke(target, friendType);
        Visible = false;
    }
}
