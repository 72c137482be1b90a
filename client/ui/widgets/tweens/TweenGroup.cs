namespace BrixGame;

/// <summary>Tweens that are played together, with one callback when the last of them has ended.</summary>
public class TweenGroup
{
    private readonly Dictionary<UITweener, float> cacheTweensDelay = [];
    private readonly EventDelegate delEventDelegate;

    /// <summary>Called when the tween that ends last has ended.</summary>
    [ForScripts] public Action? TweenPlayEndAction;

    public TweenGroup() => delEventDelegate = new EventDelegate(OnTweenFinished) { oneShot = true };

    public List<UITweener> Tweens { get; } = [];

    /// <summary>Remembers the delays, so that later ones can be added to them. The first ones count.</summary>
    public void CacheTweensDelayTime()
    {
        foreach (var tween in Tweens)
            cacheTweensDelay.TryAdd(tween, tween.delay);
    }

    /// <summary>Turns all tweens forward again.</summary>
    public void ResetData() => Tweens.ForEach(static tween => tween.ResetData());

    [ForScripts]
    public void ResetAndPlayForward() => ResetAndPlayForwardByDelay(0);

    /// <summary>Plays all from their beginning, that many seconds later than they were authored.</summary>
    public void ResetAndPlayForwardByDelay(float delay)
    {
        foreach (var tween in Tweens)
        {
            SetDelay(tween, delay);
            tween.ResetToBeginning();
            tween.Play(true);
        }

        WatchLast();
    }

    /// <summary>Plays all back from where they are.</summary>
    public void ResetAndPlayReverseByDelay(float delay)
    {
        foreach (var tween in Tweens)
        {
            SetDelay(tween, delay);
            tween.Play(false);
        }

        WatchLast();
    }

    /// <summary>Shows the end of all, from which they will run back.</summary>
    public void ResetToEnding() => Tweens.ForEach(static tween => tween.ResetToEnding());

    public void Stop() => Tweens.ForEach(static tween => tween.Enabled = false);

    private void SetDelay(UITweener tween, float more)
    {
        if (cacheTweensDelay.TryGetValue(tween, out var delay))
            tween.delay = delay + more;
    }

    private void WatchLast()
    {
        var last = Tweens[0];
        foreach (var tween in Tweens)
        {
            if (tween.delay + tween.duration > last.delay + last.duration)
                last = tween;
        }

        last.SetOnFinished(delEventDelegate);
    }

    private void OnTweenFinished() => TweenPlayEndAction?.Invoke();
}
