namespace BrixGame;

/// <summary>The running time of a count-down widget. It steps every few frames, and tells when another second is to be written.</summary>
/// <param name="show">Writes the whole seconds.</param>
/// <param name="standsAtZero">Whether even a time that counts up stands still at 0.</param>
internal sealed class CountDownRun(GameUIComponent widget, Action<int> show, bool standsAtZero = false)
{
    public float Seconds;
    public bool CountsUp;
    public Action? EndCall;

    /// <summary>Seconds that every single frame takes away; 0 for real time.</summary>
    public int DecayParameter;

    private float changeTime;
    private int changeFrame, mShowValue;
    private bool isStart, isInList, isRemove;

    private bool FastDecay => DecayParameter > 0;

    public void Start()
    {
        (isStart, isRemove) = (true, false);
        if (!isInList)
        {
            isInList = true;
            GameCountDown.AddToUpdateList.SafeInvoke(widget);
        }

        Show();
    }

    public void Stop()
    {
        Rest();
        GameCountDown.DeleteToUpdateList.SafeInvoke(widget);
    }

    public void Show()
    {
        mShowValue = (int)Seconds;
        show(mShowValue);
    }

    /// <summary>Lets a frame pass, and answers whether the widget needs no more.</summary>
    /// <param name="frameLimit">Frames that only gather time.</param>
    public bool Advance(float time, int frameLimit)
    {
        // Time in which it stands still is not taken off a later count.
        if (!isStart || (!FastDecay && Seconds <= 0 && (!CountsUp || standsAtZero)))
            return isRemove;
        changeFrame++;
        changeTime += time;
        if (!FastDecay && changeFrame <= frameLimit)
            return isRemove;

        Seconds += CountsUp ? changeTime : -(FastDecay ? DecayParameter : changeTime);
        (changeTime, changeFrame) = (0, 0);
        if (!CountsUp && Seconds <= 0)
            End();
        else if ((int)Seconds != mShowValue)
            Show();
        return isRemove;
    }

    private void End()
    {
        Seconds = 0;
        Rest();
        Show();
        EndCall?.Invoke();
    }

    /// <summary>Leaves nothing of this run to the next.</summary>
    private void Rest()
    {
        (isStart, isInList, isRemove) = (false, false, true);
        (changeTime, changeFrame, DecayParameter) = (0, 0, 0);
    }
}
