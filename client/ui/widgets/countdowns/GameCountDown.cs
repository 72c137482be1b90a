using System.Text;
using Utils;

namespace BrixGame;

/// <summary>A label that counts seconds down or up, in one of several forms.</summary>
[ForScripts]
public class GameCountDown : GameLabel, ICountDown
{
    private const int Minute = 60, Hour = 60 * Minute, Day = 24 * Hour;

    /// <summary>Frames that pass before the time is looked at.</summary>
    public static int FrameLimit = 5;

    /// <summary>A count-down has started.</summary>
    public static SafeAction<GameUIComponent> AddToUpdateList;

    /// <summary>A count-down was stopped.</summary>
    public static SafeAction<GameUIComponent> DeleteToUpdateList;

    /// <summary>A form of one's own, with {0} for the hours, {1} for the minutes and {2} for the seconds. It comes before all others.</summary>
    public string showFarmat = "";

    /// <summary>Whether only the parts from the largest one on are written that is not zero.</summary>
    public bool IsZeroNoShow;

    /// <summary>Whether minutes and seconds are all.</summary>
    public bool IsHourNoShow;

    /// <summary>With <see cref="IsZeroNoShow"/>: colons instead of words for the units.</summary>
    public bool IsOnlyShowNum = true;

    /// <summary>With <see cref="IsZeroNoShow"/> and words: colons as well.</summary>
    public bool IsShowColon = true;

    /// <summary>Whether all four parts are written, with words.</summary>
    public bool IsDayShow;

    /// <summary>With <see cref="IsZeroNoShow"/>: the most parts that are written.</summary>
    public int ShowTimeStep = 4;

    private readonly CountDownRun run;
    private readonly StringBuilder stringBuilder = new();

    public GameCountDown() => run = new CountDownRun(this, Write);

    public float countDownSecond { get => run.Seconds; set => run.Seconds = value; }

    public bool IsAddMode { get => run.CountsUp; set => run.CountsUp = value; }

    /// <summary>Follows the time.</summary>
    public string? AddBuffEffect { get; set; }

    public void StartRun() => run.Start();

    public void EndRun() => run.Stop();

    /// <summary>Sets what happens when the time is over.</summary>
    public void SetEndCallBack(Action? action) => run.EndCall = action;

    public void EndTime() => run.EndCall?.Invoke();

    public void Reset() => countDownSecond = 0;

    /// <summary>Lets the time race to its end, by that many seconds a frame, and answers how long that takes.</summary>
    public float SetDecayState(int coefficient)
    {
        run.DecayParameter = coefficient;
        return countDownSecond / coefficient / GameConst.TargetFrameRate;
    }

    public bool ChangeUpdate(float deltaTime) => run.Advance(deltaTime, FrameLimit);

    public void ChangeShowTime() => run.Show();

    public override void Dispose()
    {
        base.Dispose();
        EndRun();
    }

    /// <summary>The time runs on.</summary>
    public override void OnHide()
    {
    }

    private void Write(int t)
    {
        var (hours, minutes, seconds) = (t % Day / Hour, t % Hour / Minute, t % Minute);
        stringBuilder.Clear();
        if (showFarmat.Length > 0)
            stringBuilder.Append(LocaleMod.GetStringFromTable(showFarmat, hours, minutes, seconds));
        else if (IsZeroNoShow)
            WriteFromLargest(t);
        else if (IsHourNoShow)
            stringBuilder.Append($"{minutes:D2}:{seconds:D2}");
        else if (IsDayShow)
            stringBuilder.Append($"{t / Day:D2}{Word("Tian")}{hours:D2}{Word("XiaoShi")}{minutes:D2}{Word("Fen")}{seconds:D2}{Word("Miao")}");
        else
            stringBuilder.Append($"{hours:D2}:{minutes:D2}:{seconds:D2}");
        Text = stringBuilder.Append(AddBuffEffect).ToString();
    }

    private void WriteFromLargest(int t)
    {
        var steps = ShowTimeStep;
        Part(t / Day, t >= Day, "Tian");
        Part(t % Day / Hour, t % Day >= Hour && steps > 0, "XiaoShi");
        Part(t % Hour / Minute, t % Day >= Minute && steps > 0, "Fen");
        Part(t % Minute, steps > 0, "Miao", isLast: true);

        void Part(int value, bool isWritten, string unit, bool isLast = false)
        {
            if (!isWritten)
                return;
            steps--;
            stringBuilder.Append($"{value:D2}{(IsOnlyShowNum ? "" : Word(unit))}{(!isLast && (IsOnlyShowNum || IsShowColon) ? ":" : "")}");
        }
    }

    private static string Word(string unit) => LocaleMod.GetString(unit);
}
