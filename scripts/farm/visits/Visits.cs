using msg;

namespace BrixGame;

/// <summary>The way to the farms of others and home again. Clouds hide how one farm takes the place of the other.</summary>
public sealed class Visits(FarmScene scene, Homestead homestead, Wilderness wilderness) : BrixModule
{
    /// <summary>The screen of the clouds. It stays open, so that they can close at once.</summary>
    public const string Clouds = "Animation-Cloud";

    /// <summary>Seconds until the clouds have closed.</summary>
    public const float Closing = 0.9f;

    /// <summary>Seconds that a farm takes to stand behind the clouds, and after which they part without one.</summary>
    private const float Settling = 0.5f, LongestWait = 8;

    private static DHumanInfo? host;

    private long goal;
    private EVisitType reason;

    /// <summary>Whose farm the player is on; none at home.</summary>
    public static DHumanInfo? Host => host;

    private static long Self => PlayerInfo.Instance.HumanId;

    public override void Start()
    {
        Events.Game.VisitNeighborHome += (player, source) => Leave(player, (EVisitType)source);
        Events.Game.GoMyselfHome += () => Leave(Self, EVisitType.VisitFriend);
        Events.Game.ClearGameData += () => TimerMod.RemoveTimeaction(Knock);
        Events.MainUILogic.GetCurInMainHomePlayerId += static () => host?.Id ?? Self;
        Events.MainUILogic.CheckIsInMyHome += static () => host is null;
        Events.BuildingOper.GetVisitType += () => host is null ? 0 : (int)reason;
        Server.On<SCVisitHuman>(Enter);
        Server.On<SCInitData>(_ => Arrive(null));
    }

    public static void CloseClouds() => Events.UICloud.PlayLeaveForPetPigAni.SafeInvoke(false);

    public static void PartClouds() => Events.UICloud.PlayCloudTweenAni.SafeInvoke(true);

    private void Leave(long player, EVisitType source)
    {
        (goal, reason) = (player, source);
        TimerMod.RemoveTimeaction(Greet);
        Functions.UI.HideUI(VoiceMessageUILogic.Template);
        Events.Game.ClearOperationUI.SafeInvoke();
        CloseClouds();
        TimerMod.SetTimeout(Knock, Closing);
    }

    /// <summary>Only behind closed clouds: the farm must be put up with the answer, since the news of its harbour follows at once.</summary>
    private void Knock()
    {
        Server.Send(new CSVisitHuman { OtherId = goal, Vtype = reason });
        TimerMod.TimeFuncAddTime(PartClouds, LongestWait);
    }

    private void Enter(SCVisitHuman farm)
    {
        // The player has gone on to a level meanwhile.
        if (!SceneStaticData.MainCamera)
            return;

        var isHome = farm.HumanInfo!.Id == Self;
        // A dock asks whose it is.
        Arrive(isHome ? null : farm.HumanInfo);
        // Where he was looking there may be nothing but mist here.
        scene.FaceHouse();
        homestead.Show(farm.BuildingsList ?? [], isHome);
        wilderness.Show(farm.TreesList ?? [], farm.UnlocksList ?? [], isHome);
        TimerMod.TimeFuncAddTime(PartClouds, Settling);
        TimerMod.TimeFuncAddTime(Greet, Settling + Closing);
    }

    /// <summary>A friend's parrot speaks by itself; a stranger's waits until it is tapped.</summary>
    private static void Greet()
    {
        if (Friends.All.Any(static friend => friend.HumanId == host?.Id))
            Events.VoiceHouse.PlayVoiceInNeighborHouse.SafeInvoke();
    }

    private static void Arrive(DHumanInfo? newHost)
    {
        if (host?.Id == newHost?.Id)
            return;

        host = newHost;
        PlayerInfo.Instance.NeighborId = host?.Id ?? PlayerInfo.InvalidNeighborId;
        Events.Game.PlayerHomeChange.SafeInvoke(host is null);
        if (host is null)
            Functions.UI.HideUI(VisitUI.Template);
        else
            Functions.UI.ShowUI(VisitUI.Template);
    }
}
