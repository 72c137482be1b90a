using Stage;

namespace BrixGame;

/// <summary>Counts the frames of a second, in real time.</summary>
public sealed class ShowFPS : Behaviour
{
    /// <summary>Seconds over which it counts.</summary>
    public float updateInterval = 0.5f;

    private double lastInterval;
    private int frames;

    public float currFPS { get; private set; }

    protected override void OnStart() => (lastInterval, frames) = (Time.RealNow, 0);

    protected override void OnUpdate()
    {
        frames++;
        var now = Time.RealNow;
        if (now > lastInterval + updateInterval)
            (currFPS, frames, lastInterval) = ((float)(frames / (now - lastInterval)), 0, now);
    }
}
