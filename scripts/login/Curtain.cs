using BrixGame.Net;
using msg;

namespace BrixGame;

/// <summary>The loading screen before the farm: its bar follows the way home, and it goes when everything stands in its place.</summary>
public sealed class Curtain : BrixModule
{
    /// <summary>The bar's part that the way home fills, behind that of the start.</summary>
    private const float Share = 0.7f, Begin = 0.3f;

    private const float Calling = 0.1f, Answered = 0.2f, AtHome = 0.3f;

    /// <summary>Seconds after which the player may come in although something is still on its way.</summary>
    private const float Patience = 8;

    /// <summary>Seconds that crops and portraits take behind their plots and frames.</summary>
    private const float Breath = 0.3f;

    private static int awaited, standing;
    private static float opensAt = float.MaxValue;

    public override void Start()
    {
        Events.GameNet.OnConnect += static (_, _) => Progress(Calling);
        Events.Net.OnSessionConnect += static (eSessionChannelType _) => Progress(Answered);
        Server.On<SCInitData>(static _ => Progress(AtHome));
        // Nobody waits any more for a farm that is left.
        Events.Game.OnActSDKSwitchAccount += Forget;
        Events.Game.onActSDKAgainLogin += Forget;
        Events.Game.ClearGameData += Forget;
        Events.Game.BuildingLoadEnd += static () =>
        {
            standing++;
            Progress(AtHome + (1 - AtHome) * standing / Math.Max(awaited, 1));
        };
    }

    public override void Update()
    {
        if (opensAt == float.MaxValue)
            return;

        if (standing >= awaited)
            opensAt = Math.Min(opensAt, TimeUtil.RealtimeSinceStartup + Breath);
        if (TimeUtil.RealtimeSinceStartup < opensAt)
            return;

        Forget();
        Main.IsInLoginProcess = false;
        LoadingScreen.HideLoading();
    }

    /// <summary>The player shall not see the farm without this building. To be called before it loads.</summary>
    public static void Await(Building building)
    {
        if (!LoadingScreen.IsUp)
            return;

        building.IsWaitLoadEnd = true;
        awaited++;
    }

    /// <summary>Everything has been called; the curtain goes with the last arrival.</summary>
    public static void Open() => opensAt = TimeUtil.RealtimeSinceStartup + Patience;

    private static void Forget() => (awaited, standing, opensAt) = (0, 0, float.MaxValue);

    private static void Progress(float share)
    {
        if (!LoadingScreen.IsUp)
            return;

        LoadingScreen.SetProgressParam(Share, Begin);
        LoadingScreen.SetProgress(share);
    }
}
