using Stage;

namespace BrixGame;

/// <summary>The half second in which a tap beside a window that has just come up does not close it: the finger may have been busy there.</summary>
internal struct Grace
{
    private const double Seconds = 0.5;

    private double end;

    public readonly bool IsOver => Time.AwakeNow > end;

    public void Begin() => end = Time.AwakeNow + Seconds;
}
