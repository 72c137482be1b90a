using System.Globalization;
using Stage;

namespace BrixGame;

/// <summary>The developer's commands that are typed into the chat.</summary>
public static class FrontGMUtils
{
    /// <summary>Stands for a line that was a command, and has no reply.</summary>
    [ForScripts] public static string InvalidStr = "InvalidStr";

    /// <summary>The line that opens the console: a setting of the local configuration. If it is empty, no line does.</summary>
    public static string GmOpenCommand { get; set; } = "!KOPMZ";

    /// <summary>Carries a command out.</summary>
    /// <returns>Nothing for a line that is to be sent, <see cref="InvalidStr"/>, or a reply for the player's eyes alone.</returns>
    [ForScripts]
    public static string CheckForntGM(string line)
    {
        line = line.Replace('！', '!');
        if (line.StartsWith("!debug", StringComparison.Ordinal))
        {
            FrameMgr.Instance.bShowFrameName ^= true;
            return "";
        }

        switch (line.Split(' '))
        {
            // With anything else behind it, the line is for people.
            case ["FPS", .. var shown] when string.Concat(shown) is "" or "0" or "1" or "on" or "off":
                if (shown is ["1", ..])
                    FrameMgr.Instance.ShowFrame(DebugUILogic.Template);
                else if (shown.Length > 0)
                    FrameMgr.Instance.HideFrame(DebugUILogic.Template);
                return InvalidStr;
            case ["ClientCode", ..]:
                return PlatformSDK.Instance.Uid;
            case ["TF", var number, ..] when int.TryParse(number, CultureInfo.InvariantCulture, out var rate):
                Time.TargetFrameRate = rate;
                return InvalidStr;
        }

        if (line.StartsWith("!INFO", StringComparison.Ordinal))
            return FormattableString.Invariant($"GPU:{Device.Graphics.Interface} 电量:{Device.Battery}语言:{Device.Language}");

        if (GmOpenCommand.Length == 0 || !line.StartsWith(GmOpenCommand, StringComparison.Ordinal))
            return "";

        Events.MainUILogic.ShowGM.SafeInvoke();
        return InvalidStr;
    }
}
