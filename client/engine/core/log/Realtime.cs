using Stage;

namespace BrixEngine.Implement;

/// <summary>The clock of the engine root, which moves it on at the start of each tick.</summary>
public sealed class Realtime : IRealtime
{
    private double realTime;

    public float DeltaTime { get; private set; }

    public float RealTime => (float)realTime;

    public long RealTimeMill => (long)Math.Round(realTime * 1000, MidpointRounding.ToEven);

    public void Start() => realTime = Time.RealNow;

    public void Update()
    {
        var now = Time.RealNow;
        DeltaTime = (float)(now - realTime);
        realTime = now;
    }
}
