using System.Numerics;
using Utils;

namespace BrixGame.Events;

/// <summary>Screens opening and closing, and the pages for sowing and harvest.</summary>
[ForScripts]
public static class UI
{
    public static SafeAction OnActComicPlayEnd;

    /// <summary>A screen is shown. Argument: its template name.</summary>
    public static SafeAction<string> OnFrameOpen;

    /// <summary>A screen has closed. Argument: the name of its window.</summary>
    public static SafeAction<string> onCloseFrame;

    /// <summary>A screen's logic has been initialised.</summary>
    public static SafeAction<UILogicBase> OnFrameInit;

    public static SafeAction<Vector3> ShowSowingPage;
    public static SafeAction<bool> HideSowingPage;
    public static SafeAction InterruptHideSowingPage;
    public static SafeAction<object?> SowingSuccessOnce;
    public static SafeAction<Vector3> ShowRewardPage;
    public static SafeAction<bool> HideRewardPage;
    public static SafeAction InterruptHideRewardPage;
}
