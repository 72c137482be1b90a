using msg;

namespace BrixGame;

/// <summary>The way to the farms of others and home again. Clouds hide how one farm takes the place of the other.</summary>
public sealed class Visits(Homestead homestead, Wilderness wilderness) : BrixModule
{
    /// <summary>The screen of the clouds. It stays open, so that they can close at once.</summary>
    public const string Clouds = "Animation-Cloud";

    /// <summary>Seconds until the clouds have closed, and until they have parted again.</summary>
    public const float Closing = 0.9f, Parting = 2;

    private static DHumanInfo? host;

    private SCVisitHuman? arrival;
    private EVisitType reason;
    private float closedAt;

    /// <summary>Whose farm the player is on; none at home.</summary>
    public static DHumanInfo? Host => host;

    private static long Self => PlayerInfo.Instance.HumanId;

    public override void Start()
    {
        Events.Game.VisitNeighborHome += (player, source) => Leave(player, (EVisitType)source);
        Events.Game.GoMyselfHome += () => Leave(Self, EVisitType.VisitFriend);
        Events.MainUILogic.GetCurInMainHomePlayerId += static () => host?.Id ?? Self;
        Events.MainUILogic.CheckIsInMyHome += static () => host is null;
        Events.BuildingOper.GetVisitType += () => host is null ? 0 : (int)reason;
        Server.On<SCVisitHuman>(farm => arrival = farm);
        Server.On<SCInitData>(_ => Arrive(null));
    }

    public override void Update()
    {
        if (arrival is not { } farm || !SceneStaticData.MainCamera || TimeUtil.RealtimeSinceStartup < closedAt)
            return;

        arrival = null;
        var isHome = farm.HumanInfo!.Id == Self;
        homestead.Show(farm.BuildingsList ?? [], isHome);
        wilderness.Show(farm.TreesList ?? [], farm.UnlocksList ?? [], isHome);
        Arrive(isHome ? null : farm.HumanInfo);
        Events.UICloud.PlayCloudTweenAni.SafeInvoke(false);
        TimerMod.SetTimeout(Events.UICloud.HideCloud.SafeInvoke, Parting);
    }

    private void Leave(long player, EVisitType source)
    {
        (reason, closedAt) = (source, TimeUtil.RealtimeSinceStartup + Closing);
        Events.Game.ClearOperationUI.SafeInvoke();
        Events.UICloud.PlayCloudTweenAni.SafeInvoke(true);
        Server.Send(new CSVisitHuman { OtherId = player, Vtype = source });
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
            Functions.UI.ShowUI(VisitUI.Template, host);
    }
}
