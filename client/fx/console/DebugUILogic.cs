/*
 * Copies the last measured frame rate into a label on each frame, and writes the text only when
 * the number differs from the one drawn before.
 */
namespace BrixGame;

/// <summary>Shows the frame rate in a corner.</summary>
[UILogicHandler(Template)]
public sealed class DebugUILogic : UILogicBase
{
    public const string Template = "DebugScreen";

    private static GameLabel? fpsLabel;

    /// <summary>
    /// Starts at -1, so that a first rate of 0 is drawn too.
    /// </summary>
    private int shown = -1;

    public override void OnInit()
    {
        NeedUpdateByFrame = true;
        fpsLabel = Make<GameLabel>("FPSLabel");
    }

    public override void Update()
    {
        base.Update();
        DrawFps();
    }

    public void DrawFps()
    {
        var rate = Main.Inst?.LastFPS ?? 0;
        if (rate == shown)
            return;

        shown = rate;
        fpsLabel?.Text = FormattableString.Invariant($"Fps: {rate}");
    }
}
