using System.Globalization;

namespace BrixGame;

/// <summary>Numbers as the player's pages write them.</summary>
internal static class Numbers
{
    public static string Written(this int number) => number.ToString(CultureInfo.InvariantCulture);

    public static string Written(this long number) => number.ToString(CultureInfo.InvariantCulture);

    public static string Written(this float number) => number.ToString(CultureInfo.InvariantCulture);

    /// <summary>Such as "3/10"; empty where there is no end.</summary>
    public static string OutOf(this int reached, int needed) => needed == int.MaxValue ? "" : $"{reached.Written()}/{needed.Written()}";

    /// <summary>How full a bar is; empty where nothing is needed, and full where there is no end.</summary>
    public static float ShareOf(this int reached, int needed) => needed == int.MaxValue ? 1 : needed > 0 ? (float)reached / needed : 0;
}
