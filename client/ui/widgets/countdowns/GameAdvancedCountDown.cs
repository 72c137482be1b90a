using System.Globalization;
using System.Text;

namespace BrixGame;

/// <summary>Counts whole seconds in digits that are pictures.</summary>
[ForScripts]
public class GameAdvancedCountDown : GameUIComponent, ICountDown
{
    /// <summary>Frames that pass before the time is looked at.</summary>
    public static int FrameLimit = 10;

    /// <summary>Shows the digits.</summary>
    public AdvancedText? AdvancedText;

    /// <summary>Stands before every digit, so that it names a picture.</summary>
    public string RepalceStr = "";

    private readonly CountDownRun run;
    private readonly StringBuilder stringBuilder = new();

    public GameAdvancedCountDown() => run = new CountDownRun(this, Write, standsAtZero: true);

    public float countDownSecond { get => run.Seconds; set => run.Seconds = value; }

    public bool IsAddMode { get => run.CountsUp; set => run.CountsUp = value; }

    public void StartRun() => run.Start();

    public void EndRun() => run.Stop();

    /// <summary>Sets what happens when the time is over.</summary>
    public void SetEndCallBack(Action? action) => run.EndCall = action;

    public void EndTime() => run.EndCall?.Invoke();

    public bool ChangeUpdate(float deltaTime) => run.Advance(deltaTime, FrameLimit);

    public void ChangeShowTime() => run.Show();

    public override void Dispose()
    {
        base.Dispose();
        EndRun();
    }

    public override void OnHide() => EndRun();

    private void Write(int seconds)
    {
        stringBuilder.Clear();
        if (seconds > 0)
        {
            foreach (var digit in seconds.ToString(CultureInfo.InvariantCulture))
                stringBuilder.Append(RepalceStr).Append(digit);
        }

        AdvancedText?.text = stringBuilder.ToString();
    }
}
