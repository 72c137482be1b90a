using System.Numerics;
using BrixGame.AnimationOrTween;
using Stage;

namespace BrixGame;

/// <summary>Base of the tweens: while enabled, it moves one value of its object from a start to an end.</summary>
[ForScripts]
public abstract class UITweener : Behaviour
{
    public enum Style
    {
        Once,
        Loop,
        PingPong,

        /// <summary>Once, when the widget or screen around it is shown.</summary>
        OnShow,

        /// <summary>Once, when the widget or screen around it is hidden.</summary>
        OnHide,
        OnPress,
    }

    private const float AtOnce = 1000;

    /// <summary>The tween whose finish callbacks are running.</summary>
    public static UITweener? current;

    public EaseType easeType = EaseType.linear;

    public Style style;

    /// <summary>Applied after the easing. Where the easing goes beyond 0 and 1, it adds what lies beyond.</summary>
    public Curve? animationCurve = StraightLine();

    /// <summary>Whether the tween goes on while game time is slowed or held.</summary>
    public bool ignoreTimeScale = true;

    /// <summary>Seconds before the value begins to move.</summary>
    public float delay;

    /// <summary>Seconds from start to end.</summary>
    public float duration = 1;

    public bool steeperCurves;

    /// <summary>Tweens of one number are played together.</summary>
    public int tweenGroup;

    /// <summary>Called when the tween has come to an end.</summary>
    [NoTemplate] public List<EventDelegate>? onFinished = [];

    private bool mStarted;
    private double mStartTime;
    private float mDuration;
    private float mAmountPerDelta = AtOnce;
    private float mFactor;
    private int lastStep = -1;
    private List<EventDelegate>? mTemp;

    /// <summary>Progress a second; below 0 when the tween runs backwards.</summary>
    public float amountPerDelta
    {
        get
        {
            if (mDuration != duration)
            {
                mDuration = duration;
                mAmountPerDelta = mAmountPerDelta < 0 ? -Speed : Speed;
            }

            return mAmountPerDelta;
        }
    }

    /// <summary>The progress from 0 to 1, before easing.</summary>
    [NoTemplate]
    public float tweenFactor { get => mFactor; set => mFactor = Math.Clamp(value, 0, 1); }

    public Direction direction => amountPerDelta < 0 ? Direction.Reverse : Direction.Forward;

    private bool IsFree => tweenGroup == 0 && style is not (Style.OnShow or Style.OnHide);

    private float Speed => duration > 0 ? 1 / duration : AtOnce;

    /// <summary>What counts of the frame. Of the one in which it sets off, that is the time since then, or what a frame usually takes.</summary>
    private float Step => Math.Min(ignoreTimeScale ? Time.UnscaledDelta : Time.Delta, Math.Max(Time.UsualDelta, (float)(Now - mStartTime)));

    private double Now => ignoreTimeScale ? Time.UnscaledNow : Time.Now;

    /// <summary>The object's tween of that kind in group 0, reset to run once and evenly; added if there is none.</summary>
    /// <remarks>What shows and hides the object is left as its template has it.</remarks>
    public static T Begin<T>(SceneObject sceneObject, float duration) where T : UITweener, new() => Begin(sceneObject, duration, sceneObject.Get<T>());

    /// <summary>The same, if the tween that is given will do.</summary>
    public static T Begin<T>(SceneObject sceneObject, float duration, T? tweenCom) where T : UITweener, new()
    {
        if (tweenCom is { IsFree: false })
            tweenCom = sceneObject.GetAll<T>().Find(static tween => tween.IsFree);
        var tween = tweenCom ? tweenCom! : sceneObject.Add<T>();

        tween.mStarted = false;
        tween.duration = duration;
        tween.mFactor = 0;
        tween.mAmountPerDelta = Math.Abs(tween.amountPerDelta);
        tween.style = Style.Once;
        tween.animationCurve = StraightLine();
        tween.Enabled = true;
        if (duration <= 0)
            tween.JumpToEnd();
        return tween;
    }

    /// <summary>Whether a tween of the object's own is showing or hiding it.</summary>
    internal static bool ShowsOrHides(SceneObject thing) =>
        thing.GetAll<UITweener>().Exists(static tween => tween is { Enabled: true, style: Style.OnShow or Style.OnHide });

    public void Play() => Play(true);

    public void PlayForward() => Play(true);

    public void PlayReverse() => Play(false);

    /// <summary>Goes on from the present progress.</summary>
    public void Play(bool forward)
    {
        mAmountPerDelta = Math.Abs(amountPerDelta);
        if (!forward)
            mAmountPerDelta = -mAmountPerDelta;
        Enabled = true;
        // One that is on its way only turns round: its next step is the frame's own.
        if (!mStarted)
            OnUpdate();
    }

    /// <summary>Runs back from wherever the tween is, or forward from its beginning.</summary>
    public void Toggle()
    {
        mAmountPerDelta = mFactor > 0 ? -amountPerDelta : Math.Abs(amountPerDelta);
        Enabled = true;
    }

    /// <summary>Shows the state from which the present direction starts.</summary>
    public void ResetToBeginning()
    {
        mStarted = false;
        mFactor = amountPerDelta < 0 ? 1 : 0;
        Sample(mFactor, false);
    }

    /// <summary>Shows the end, from which the tween will run back.</summary>
    public void ResetToEnding()
    {
        mAmountPerDelta = -Math.Abs(amountPerDelta);
        ResetToBeginning();
    }

    /// <summary>Turns the tween forward again.</summary>
    public void ResetData() => mAmountPerDelta = Speed;

    /// <summary>Waits for the whole delay again, or starts over if the wait has ended.</summary>
    public void SetDelayTimeAdd()
    {
        if (Now < mStartTime)
        {
            mStartTime = Now + delay;
            return;
        }

        ResetToBeginning();
        Play(true);
    }

    /// <summary>Shows the state at that progress.</summary>
    public void Sample(float factor, bool isFinished)
    {
        var value = EaseManager.EasingFromType(0, 1, Math.Clamp(factor, 0, 1), easeType);
        var within = Math.Clamp(value, 0, 1);
        OnUpdate((animationCurve?.Evaluate(within) ?? within) + value - within, isFinished);
    }

    /// <summary>Makes the callback the only one.</summary>
    public void SetOnFinished(EventDelegate.Callback del) => SetOnFinished(new EventDelegate(del));

    public void SetOnFinished(EventDelegate del)
    {
        // Those that run at this moment go, too.
        mTemp?.Clear();
        EventDelegate.Set(onFinished ??= [], del);
    }

    /// <summary>Adds a callback for every end from now on.</summary>
    public void AddOnFinished(EventDelegate.Callback del) => EventDelegate.Add(onFinished ??= [], del);

    public void RemoveOnFinished(EventDelegate del)
    {
        EventDelegate.Remove(onFinished, del);
        EventDelegate.Remove(mTemp, del);
    }

    /// <summary>Takes the present value as the start.</summary>
    public virtual void SetStartToCurrentValue()
    {
    }

    /// <summary>Takes the present value as the end.</summary>
    public virtual void SetEndToCurrentValue()
    {
    }

    /// <summary>Writes the value for an eased progress, which some easings carry beyond 0 and 1.</summary>
    protected abstract void OnUpdate(float factor, bool isFinished);

    /// <summary>Where the object is: in the world, or else a UI object by its anchored position and any other in its parent.</summary>
    private protected Vector3 GetPlace(bool inWorld) => inWorld ? Transform.Position : SceneObject.Rect?.AnchoredPosition3D ?? Transform.LocalPosition;

    private protected void SetPlace(Vector3 place, bool inWorld)
    {
        if (inWorld)
            Transform.Position = place;
        else if (SceneObject.Rect is { } rect)
            rect.AnchoredPosition3D = place;
        else
            Transform.LocalPosition = place;
    }

    protected override void OnStart() => OnUpdate();

    protected override void OnUpdate()
    {
        if (!mStarted)
        {
            mStarted = true;
            mStartTime = Now + Math.Max(0, delay);
        }

        if (Now < mStartTime)
            return;
        // A tween that is played in a frame is updated there as well: short ones would begin half-way.
        if (lastStep != Time.FrameCount)
            mFactor += amountPerDelta * Step;
        lastStep = Time.FrameCount;
        if (style is Style.Loop or Style.PingPong)
            Wrap();
        else if (duration == 0 || mFactor is > 1 or < 0)
        {
            Finish();
            return;
        }

        Sample(mFactor, false);
    }

    protected override void OnDisable() => mStarted = false;

    /// <summary>Shows the end and rests there, without telling anybody.</summary>
    protected void JumpToEnd()
    {
        Sample(1, true);
        Enabled = false;
    }

    private static Curve StraightLine() => new(new Keyframe(0, 0, 0, 1), new Keyframe(1, 1, 1, 0));

    private void Wrap()
    {
        if (style == Style.Loop)
        {
            if (mFactor > 1)
                mFactor -= MathF.Floor(mFactor);
        }
        else if (mFactor > 1)
        {
            mFactor = 1 - (mFactor - MathF.Floor(mFactor));
            mAmountPerDelta = -mAmountPerDelta;
        }
        else if (mFactor < 0)
        {
            mFactor = -mFactor;
            mFactor -= MathF.Floor(mFactor);
            mAmountPerDelta = -mAmountPerDelta;
        }
    }

    private void Finish()
    {
        mFactor = Math.Clamp(mFactor, 0, 1);
        Sample(mFactor, true);
        if (duration == 0 || (mFactor == 1 && mAmountPerDelta > 0) || (mFactor == 0 && mAmountPerDelta < 0))
            Enabled = false;
        if (current is null)
            TellFinished();
    }

    private void TellFinished()
    {
        if (onFinished is not { Count: > 0 } due)
            return;
        current = this;
        try
        {
            // What the callbacks add comes before those that stay.
            (mTemp, onFinished) = (due, []);
            EventDelegate.Execute(mTemp);
            foreach (var left in mTemp)
                EventDelegate.Add(onFinished, left, left.oneShot);
        }
        finally
        {
            mTemp = null;
            current = null;
        }
    }
}
