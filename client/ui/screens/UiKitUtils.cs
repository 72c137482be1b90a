using System.Globalization;
using System.Numerics;
using System.Text;
using Stage;

namespace BrixGame;

/// <summary>The measures of the screen and of the canvases on it, and texts made of numbers.</summary>
[ForScripts]
public static class UiKitUtils
{
    /// <summary>Where a UI object lies that is not to be seen for a moment.</summary>
    public static readonly Vector2 InvalidUIPostion = new(-9999, -999);

    private static readonly StringBuilder tokens = new();
    private static CanvasScaler? scaler;
    private static RectTransform? root;

    /// <summary>In pixels.</summary>
    public static int ScreenRealWidth => (int)Stage.Screen.Size.X;

    /// <summary>In pixels.</summary>
    public static int ScreenRealHeight => (int)Stage.Screen.Size.Y;

    /// <summary>In canvas units.</summary>
    public static float ScreenWidth => root?.Size.X ?? 0;

    /// <summary>In canvas units.</summary>
    public static float ScreenHeight => root?.Size.Y ?? 0;

    public static float ScreenAspect => ScreenWidth / ScreenHeight;

    /// <summary>Pixels to a canvas unit.</summary>
    public static float CanvasScalerValue => scaler?.Scale ?? 0;

    /// <summary>Takes the canvas that everything is measured by.</summary>
    public static void InitResolution(CanvasScaler canvasScaler, RectTransform rootRect) => (scaler, root) = (canvasScaler, rootRect);

    /// <summary>Pixels to a canvas unit, also before there is a canvas to measure by.</summary>
    public static float GetCanvasScalerValue(CanvasScaler? canvasScaler) => (scaler ??= canvasScaler)?.Scale ?? 0;

    /// <summary>How far the middle of a rectangle lies from that of one above it, in the upper one's units.</summary>
    public static Vector2 ToRelativelyPos(RectTransform? rect, RectTransform parentRect)
    {
        if (!rect)
            return Vector2.Zero;

        var middle = parentRect.ToLocalPoint(rect!.ToWorldPoint(new Vector3(rect.Rect.Center, 0)));
        return new Vector2(middle.X, middle.Y) - parentRect.Rect.Center;
    }

    /// <summary>The number in keys of an image font: 305 is ":num3:num0:num5".</summary>
    public static string GetNumImage(string prefix, int num)
    {
        tokens.Clear();
        foreach (var sign in num.ToString(CultureInfo.InvariantCulture))
            tokens.Append(':').Append(prefix).Append(sign);

        return tokens.ToString();
    }

    /// <summary>Hours, minutes and seconds: "01:02:05".</summary>
    public static string formatSecondToTime24(float seconds)
    {
        var time = (int)seconds;
        return string.Create(CultureInfo.InvariantCulture, $"{time / 3600:00}:{time / 60 % 60:00}:{time % 60:00}");
    }
}
