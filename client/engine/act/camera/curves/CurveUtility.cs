using Stage;

namespace BrixEngine;

/// <summary>Finds and changes the keys of a curve by their times.</summary>
public static class CurveUtility
{
    public static void ClearCurve(Curve? curve) => curve?.Keys.Clear();

    /// <summary>Gives the key at exactly that time another value; its slopes stay.</summary>
    public static void ModifyCurveKey(Curve curve, float time, float value)
    {
        if (IndexOf(curve, time) is >= 0 and var index)
            curve.Move(index, curve.Keys[index] with { Value = value });
    }

    /// <summary>Removes the key at exactly that time.</summary>
    public static void RemoveKey(Curve curve, float time)
    {
        if (IndexOf(curve, time) is >= 0 and var index)
            curve.RemoveAt(index);
    }

    /// <summary>Whether there is a key within a hundredth of a second.</summary>
    public static bool IsKeyFrame(Curve curve, float time) => curve.Keys.Exists(key => MathF.Abs(key.Time - time) < 0.01f);

    public static float GetEndTime(Curve curve) => curve.Keys is [.., var last] ? last.Time : 0;

    private static int IndexOf(Curve curve, float time) => curve.Keys.FindIndex(key => key.Time == time);
}
