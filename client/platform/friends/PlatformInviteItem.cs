/*
 * Shows one friend's name, head and tick, and reports taps on the tick to whoever has set
 * OnActCickInvite. The owner calls UpdateInfo and then sets Select, since UpdateInfo leaves the
 * tick as it was. Select is the one place where state and picture change together.
 */
using Stage;

namespace BrixGame;

/// <summary>A friend who can be ticked for an invitation.</summary>
public sealed class PlatformInviteItem : GameUIComponent
{
    private const string Ticked = "lianmeng-08.png", Unticked = "haoyou-jiahao.png";

    public Action<PlatformInviteItem>? OnActCickInvite;

    private GameLabel? lbName;
    private GameImage? imgIcon, imgButBg;
    private GameButton? btnInvite;
    private bool isSelect;

    public PlatformFriends? Friend { get; set; }

    public bool Select
    {
        get => isSelect;
        set
        {
            isSelect = value;
            imgButBg?.Sprite = value ? Ticked : Unticked;
        }
    }

    public void UpdateInfo(PlatformFriends friend)
    {
        Friend = friend;
        lbName?.Text = friend.UserName;
        HeadMod.Instance.GetPlayerHead(friend.UserId!, friend.PictureSmallURL, imgIcon);
        btnInvite?.SetGray(!friend.IsCanInvite);
    }

    public override void OnHide()
    {
        base.OnHide();
        Select = false;
    }

    /// <summary>
    /// The button and the tick's image are made from the same node: one takes the tap, the other
    /// shows the picture. Select comes last because its setter needs imgButBg to show the unticked
    /// picture.
    /// </summary>
    protected override void OnInit()
    {
        base.OnInit();
        lbName = Make<GameLabel>("BG:Name");
        imgIcon = Make<GameImage>("BG:Head");
        btnInvite = Make<GameButton>("BG:CheckBut");
        imgButBg = Make<GameImage>("BG:CheckBut");
        btnInvite?.AddClickCallBack(onClickInvite);
        Select = false;
    }

    private void onClickInvite(SceneObject clicked)
    {
        // Flipped before the call, because the listener reads Select to learn the new state.
        Select = !Select;
        OnActCickInvite?.Invoke(this);
    }
}
