namespace BrixGame;

/// <summary>The running time of a count-down widget. It steps every few frames, and tells when another second is to be written.</summary>
/// <param name="show">Writes the whole seconds.</param>
/// <param name="standsAtZero">Whether even a time that counts up stands still at 0.</param>
internal sealed class CountDownRun(GameUIComponent widget, Action<int> show, bool standsAtZero = false)
{
    public float Seconds;
    public bool CountsUp;
    public Action? Ended;

    /// <summary>Seconds that every single frame takes away; 0 for real time.</summary>
    public int Decay;

    private float changeTime;
    private int changeFrame, shown;
    private bool isStart, isInList, isRemove;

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
        (isStart, isInList, isRemove) = (false, false, true);
        GameCountDown.DeleteToUpdateList.SafeInvoke(widget);
    }

    public void Show()
    {
        shown = (int)Seconds;
        show(shown);
    }

    /// <summary>Lets a frame pass, and answers whether the widget needs no more.</summary>
    /// <param name="frameLimit">Frames that only gather time.</param>
    public bool Advance(float time, int frameLimit)
    {
        if (!isStart)
            return isRemove;
        changeFrame++;
        changeTime += time;
        if (Decay == 0 && (changeFrame <= frameLimit || (Seconds <= 0 && (!CountsUp || standsAtZero))))
            return isRemove;

        Seconds += CountsUp ? changeTime : -(Decay > 0 ? Decay : changeTime);
        (changeTime, changeFrame) = (0, 0);
        if (!CountsUp && Seconds <= 0)
            End();
        else if ((int)Seconds != shown)
            Show();
        return isRemove;
    }

    private void End()
    {
        Seconds = Decay = 0;
        (isStart, isInList, isRemove) = (false, false, true);
        Show();
        Ended?.Invoke();
    }
}
