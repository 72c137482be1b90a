/*
 * Checks the player pages, renaming, inviting friends, and reminders. Tests open a screen, tap its
 * buttons and compare what was sent to the server or called on the host. Answer stands in for the
 * server's reply about a player, and Say for the host's. Several tests work on shared instances
 * and events, which they clear again themselves.
 */
using BrixGame;
using msg;
using Stage;
using Events = BrixGame.Events;

namespace Tests.Pages;

[Collection("stage")]
public sealed class ProfileTests : PagesFixture
{
    private const string Other = "xinxi/Image/Message/";

    [Fact]
    public void Another_players_page_shows_only_him_and_its_buttons_act_on_him()
    {
        var visits = new List<(long, int)>();
        Events.Game.VisitNeighborHome = new Action<long, int>((host, way) => visits.Add((host, way)));
        var screen = Open("UI-XinXi", new object[] { 7L, "VisitRank" });

        // The second answer and the change to the player's own data must leave the page alone.
        // Player 7 has head 6 and nation 4, player 8 would bring head 7, and the own head is 3.
        Answer(7, "Anna");
        Answer(8, "Ben");
        Player.UpdateDHumanInfo(new DHumanInfo { HeadSn = 3, Nation = 3, Gender = 1 }, EChangeReason.None);
        Assert.Equal(("portrait-6.png", "flag-fra.png"), (SpriteAt("Centre/HeadPortrait"), SpriteAt("Centre/NationalityImg")));
        Assert.True(screen.Child(Other + "Centre/HeadPortrait/kuangM")!.ActiveSelf);

        // Two taps on the friend button must send one request, which Single checks below.
        Tap(screen.Child(Other + "Base/FriendButton")!);
        Tap(screen.Child(Other + "Base/FriendButton")!);
        Tap(screen.Child(Other + "Base/AccessButton")!);
        Events.Game.VisitNeighborHome.Dispose();
        Assert.Equal(7, Sent.OfType<CSFriendRequest>().Single().BeReqId);
        Assert.Equal([(7L, (int)EVisitType.VisitRank)], visits);

        string SpriteAt(string path) => screen.Child(Other + path)!.Get<LazyLoadImage>()!.SpriteName;
    }

    [Fact]
    public void The_last_players_page_is_not_shown_for_the_next()
    {
        Open("UI-XinXi", 7L);
        Answer(7, "Anna");
        Screens.HideFrame("UI-XinXi");

        // No answer for player 8 has come yet, so the details of player 7 must stay hidden.
        Assert.False(Open("UI-XinXi", 8L).Child(Other + "Base")!.ActiveInHierarchy);
    }

    [Fact]
    public void The_own_page_is_asked_for_whenever_it_is_opened_and_the_settings_ask_for_nothing()
    {
        // The first two openings show the own page and each ask for it; the third opens the
        // settings.
        foreach (var tab in (object?[])[null, null, true])
        {
            Open("settings/UI-shezhi", tab);
            Answer(Me, "Marigold");
            Screens.HideFrame("UI-shezhi");
        }

        // Cast throws on a message of another type, so this also proves that nothing else was
        // sent.
        Assert.Equal([Me, Me], Sent.Cast<CSAchievementFinishList>().Select(static request => request.HumanID));
    }

    [Fact]
    public void A_name_that_is_demanded_cannot_be_put_off()
    {
        var screen = Open("account/UI-Rename");

        ((GameButton)GameUIComponent.ToGameUIComponent(screen.Child("Button"))!).OnClick();
        Assert.True(Screens.IsVisible("UI-Rename"));
        Assert.False(screen.Child("Image/CloseBtn")!.ActiveSelf);
    }

    [Fact]
    public void Friends_are_blocked_after_their_invitation_also_when_the_screen_was_closed_meanwhile()
    {
        var friends = PlatformFriendsMod.Instance;
        // The second "a" must not make a second friend: three entries are expected at the end.
        foreach (var id in (string[])["a", "b", "c", "a"])
            friends.AddFriend(new PlatformFriends { UserId = id, UserName = id });
        var screen = Open("account/UI-InviteFacebook");
        var ticks = screen.GetAllInChildren<Button>().FindAll(static button => button.SceneObject.Name == "CheckBut");

        // Row 1 is tapped twice and so ends unticked, which leaves a and c.
        foreach (var row in (int[])[0, 1, 2, 1])
            Tap(ticks[row].SceneObject);
        Tap(screen.Child("FacebookUI/BatchInvite")!);
        // The screen is destroyed before the host answers, so the answer must be dealt with
        // outside it.
        Screens.HideFrame("UI-InviteFacebook", destroy: true);
        Frames(12);
        Say("Friend_Invitation::result=1$#msg=$#fbId=a,c");
        bool[] canBeInvited = [.. friends.CanInviteFriends.Select(static friend => friend.IsCanInvite)];
        // The friends are shared, so they are cleared before the checks, which could end the test
        // early.
        friends.ClearFriend();

        Assert.Equal("a,c", Host.Calls.Single(static call => call.Method == "Friend_Invitation").Arguments[2]);
        Assert.Equal("a,c", Sent.OfType<CSFacebookInvite>().Single().InviteFbId);
        Assert.Equal([false, true, false], canBeInvited);
    }

    [Fact]
    public void A_bound_player_who_has_logged_in_otherwise_is_asked_to_change_that_before_friends_are_fetched()
    {
        // The prompt is opened by the other screen and not through Open, so its template has to be
        // loaded beforehand.
        AddContent("ui-pages/account/UI-FacebookTips.template");
        Player.UpdateDHumanInfo(new DHumanInfo { FacebookId = "me" }, EChangeReason.None);
        Sdk.CurLoginAccountType = LOGIN_ACCOUNT_TYPE.Other;

        Open("account/UI-InviteFacebook");
        var prompt = Screens.GetFrame("UI-FacebookTips")!.SceneObject!;
        Assert.False(prompt.Child("bg/Alert3")!.ActiveSelf);
        Tap(prompt.Child("bg/Alert1/Button-QueRen")!);

        Assert.Equal((0, 1), (Host.CountOf("FB_GetFriendList_invitable"), Host.CountOf("userAccount")));
    }

    [Fact]
    public void Only_the_playing_friends_whom_the_server_knows_remain()
    {
        var friends = new PlatformFriendsMod();
        foreach (var (id, plays) in ((string, bool)[])[("known", true), ("unknown", true), ("invitable", false)])
            friends.AddFriend(new PlatformFriends { UserId = id, IsGameFriend = plays });

        // The answer names one of the two playing friends, and the other is dropped; the friend
        // who does not play stays open to invitation.
        friends.OnSCFacebookFriendInfo(new SCFacebookFriendInfo { InfosList = [new DFbFriendInfo { FbId = "known", Info = new DFriendInfo { HumanId = 7 } }] });

        Assert.Equal(7, friends.GameFriends.Single().DInfo!.HumanId);
        Assert.Single(friends.CanInviteFriends);
    }

    [Fact]
    public void A_reminder_comes_at_its_time_and_again_until_it_is_cleared()
    {
        // The fraction is cut off, so 90 is expected; the extra 0.9 leaves room for the time that
        // passes until the call.
        LocalNotifyMod.NotificationMessage("Ripe", Time.Calendar.GetLocalNow().DateTime.AddSeconds(90.9), 0);
        Assert.Equal(["Orbelune", "Ripe", 90, 0, true, false], Host.Calls[^1].Arguments);

        var host = new LocalHost(new Uri("http://127.0.0.1/"));
        // Due at 1 and then every 2, it comes at 1 and 3 within the first 120 frames; once
        // cleared, the next 120 add nothing.
        host.Call("AddNotification", "Orbelune", "Ripe", 1, 2, true, false);
        Frames(4 * 30);
        host.Call("ClearNotification");
        Frames(4 * 30);
        Assert.Equal(["Orbelune: Ripe", "Orbelune: Ripe"], Tips);
    }

    /// <summary>
    /// Head and nation are worked out from the player's number, so the pictures on a page tell
    /// whose answer it shows: 7 gives 6 and 4.
    /// </summary>
    private void Answer(long player, string name)
    {
        SettingMod.Instance.OnSCAchievementFinishList(new SCAchievementFinishList
        {
            Humanid = player,
            Name = name,
            HeadSn = (int)player - 1,
            Nation = (int)player - 3,
            Points = 0,
        });
        Frames();
    }
}
