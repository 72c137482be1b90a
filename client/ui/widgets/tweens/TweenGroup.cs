namespace BrixGame;

/// <summary>Tweens that are played together, with one callback when the last of them has ended.</summary>
public class TweenGroup
{
    private readonly Dictionary<UITweener, float> cacheTweensDelay = [];
    private readonly EventDelegate delEventDelegate;
    private UITweener? last;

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
        Listen(delay);
        foreach (var tween in Tweens)
        {
            tween.ResetToBeginning();
            tween.Play(true);
        }
    }

    /// <summary>Plays all back from where they are.</summary>
    public void ResetAndPlayReverseByDelay(float delay)
    {
        Listen(delay);
        foreach (var tween in Tweens)
            tween.Play(false);
    }

    /// <summary>Shows the end of all, from which they will run back.</summary>
    public void ResetToEnding() => Tweens.ForEach(static tween => tween.ResetToEnding());

    public void Stop() => Tweens.ForEach(static tween => tween.Enabled = false);

    /// <summary>Delays the tweens, and waits for the one that will end last.</summary>
    private void Listen(float moreDelay)
    {
        foreach (var tween in Tweens)
        {
            if (cacheTweensDelay.TryGetValue(tween, out var delay))
                tween.delay = delay + moreDelay;
        }

        // Another one may have been the last so far, and still be on its way.
        last?.RemoveOnFinished(delEventDelegate);
        last = Tweens.MaxBy(static tween => tween.delay + tween.duration)!;
        last.SetOnFinished(delEventDelegate);
    }

    private void OnTweenFinished() => TweenPlayEndAction?.Invoke();
}
