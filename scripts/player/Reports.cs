using msg;

namespace BrixGame;

/// <summary>Keeps the publisher informed: of errors, and of who plays at which level.</summary>
public sealed class Reports : BrixModule
{
    public override void Start()
    {
        GameClientLog.Instance.Init();
        GameClientLog.Instance.Start();
        Events.PlayerInfoEvent.PlayerLevelChange += static (before, now) => AnalyticsMod.onUserLeverup(now, before);
        Server.On<SCInitData>(static home =>
        {
            AnalyticsMod.onPlayerID(home.HumanInfo!.Id);
            AnalyticsMod.onUserLeverup(home.HumanInfo.Level, 0);
        });
    }

    public override void Dispose() => GameClientLog.Instance.Stop();
}
