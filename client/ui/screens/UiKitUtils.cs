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

    /// <summary>For whoever puts a text together: empty it first, and take the text before anybody else is called.</summary>
    public static readonly StringBuilder SharedTextBuilder = new();

    /// <summary>Levels from which on a rectangle does not count as being below another.</summary>
    private const int MaxDepth = 10;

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

    /// <summary>How far the middle of a rectangle lies from that of one above it, however they are scaled.</summary>
    public static Vector2 ToRelativelyPos(RectTransform? rect, RectTransform parentRect)
    {
        var (sum, half) = (Vector2.Zero, new Vector2(0.5f));
        for (var depth = 1; rect && rect != parentRect; depth++)
        {
            if (depth == MaxDepth)
                return Vector2.Zero;

            var parent = rect!.Parent as RectTransform ?? parentRect;
            var anchor = (rect.AnchorMin + rect.AnchorMax) / 2;
            sum += (anchor - half) * parent.Size + rect.AnchoredPosition + (half - rect.Pivot) * rect.SizeDelta;
            rect = parent;
        }

        return sum;
    }

    /// <summary>The number in keys of an image font: 305 is ":num3:num0:num5".</summary>
    public static string GetNumImage(string prefix, int num)
    {
        SharedTextBuilder.Clear();
        foreach (var sign in num.ToString(CultureInfo.InvariantCulture))
            SharedTextBuilder.Append(':').Append(prefix).Append(sign);

        return SharedTextBuilder.ToString();
    }

    /// <summary>Hours, minutes and seconds: "01:02:05".</summary>
    public static string formatSecondToTime24(float seconds)
    {
        var time = (int)seconds;
        return string.Create(CultureInfo.InvariantCulture, $"{time / 3600:00}:{time / 60 % 60:00}:{time % 60:00}");
    }
}
