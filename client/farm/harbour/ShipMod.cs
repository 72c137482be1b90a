using msg;
using Stage;
using Utils;

namespace BrixGame;

/// <summary>Hears where the ship is, and keeps that until there is a dock to show it.</summary>
public sealed class ShipMod : BrixModule
{
    private ShipBuildHouse? Listener;
    private SCShipGuardInfoQuery? CacheMessage;

    /// <summary>The stage that was last handed over at once, and when.</summary>
    private (SCShipGuardInfoQuery? Stage, int Frame) handed;

    public override void Start()
    {
        base.Start();
        Events.Ship.AddListener += AddListener;
        Events.Ship.RemoveListener += RemoveListener;
        MsgHandler.Reg(MsgDef.SCShipGuardInfoQuery, OnSCShipGuardInfoQuery);
    }

    public override void Dispose()
    {
        base.Dispose();
        Events.Ship.AddListener -= AddListener;
        Events.Ship.RemoveListener -= RemoveListener;
        MsgHandler.UnReg(MsgDef.SCShipGuardInfoQuery, OnSCShipGuardInfoQuery);
    }

    public void AddListener(ShipBuildHouse dock)
    {
        if (dock == Listener)
            return;

        Listener = dock;
        if (CacheMessage is not { } stage)
            return;

        CacheMessage = null;
        // The player may have left that farm before its dock had loaded.
        if (stage.HumanID == dock.OwnerId)
            dock.OnSCShipGuardInfoQuery(stage);
    }

    /// <summary>A dock has gone. One that has taken its place goes on listening.</summary>
    public void RemoveListener()
    {
        if (Listener is not { IsDisposed: true })
            return;

        Listener = null;
        // The scripts hear a frame's messages after this module: what came behind a new farm was meant for its dock.
        if (handed.Frame == Time.FrameCount)
            CacheMessage ??= handed.Stage;
    }

    protected override bool EnableInCurrentState() => GameState.CurrentState == States.NORMAL;

    private void OnSCShipGuardInfoQuery(object message)
    {
        if (message is not SCShipGuardInfoQuery stage)
            return;

        if (Listener?.OwnerId != stage.HumanID)
        {
            CacheMessage = stage;
            return;
        }

        (CacheMessage, handed) = (null, (stage, Time.FrameCount));
        Listener.OnSCShipGuardInfoQuery(stage);
    }
}
