using msg;

namespace BrixGame;

/// <summary>Takes the time of every frame: crops, count-downs and the server's clock go by it.</summary>
public sealed class ClockMod : BrixModule
{
    /// <summary>Milliseconds that the server may be ahead.</summary>
    private const int Tolerance = 5000;

    public override void Start() => Server.On<SCPing>(CatchUp);

    public override void Update() => TimeUtil.UpdateTime();

    /// <summary>While the machine sleeps, the frames' clock stands still and the crops grow on.</summary>
    private static void CatchUp(SCPing ping)
    {
        if (ping.TimeStamp > TimeUtil.GetServerTime() + Tolerance)
            TimeUtil.SynchronizeServerTime(ping.TimeStamp);
    }
}
