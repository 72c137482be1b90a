using System.Globalization;

namespace BrixGame;

/// <content>What it costs not to wait.</content>
public static partial class GameUtil
{
    private static float parameterA, parameterB;

    /// <summary>The diamonds for which something is finished now.</summary>
    /// <param name="timeLeft">In seconds.</param>
    public static int GetAddSpeedspend(float timeLeft, float totalTime)
    {
        ReadPriceParameters();
        var minutes = MathF.Ceiling(Math.Max(timeLeft, 0) / 60);
        return Math.Max(1, (int)(parameterA * MathF.Pow(minutes, parameterB) + 0.5f));
    }

    private static void ReadPriceParameters()
    {
        if (parameterA != 0)
            return;

        parameterA = Parameter("DIAMOND_SPEED_PARAM_A");
        parameterB = Parameter("DIAMOND_SPEED_PARAM_B");

        static float Parameter(string key) => float.Parse(ConfParam.Get(key)!.value, CultureInfo.InvariantCulture);
    }
}
