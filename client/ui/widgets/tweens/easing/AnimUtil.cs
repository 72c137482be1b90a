namespace BrixGame;

/// <summary>Starts animations over.</summary>
public static class AnimUtil
{
    /// <summary>Plays the tween from its beginning, after that many seconds. The wait goes on while timers are paused.</summary>
    public static void ResetAndPlayForward(UITweener? tween, float delay = 0)
    {
        if (delay > 0)
            TimerMod.SetTimeout(() => Restart(tween), delay, loop: false, canPause: false);
        else
            Restart(tween);
    }

    private static void Restart(UITweener? tween)
    {
        if (!tween)
            return;
        tween!.ResetToBeginning();
        tween.PlayForward();
    }
}
