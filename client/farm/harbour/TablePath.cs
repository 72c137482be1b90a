using System.Numerics;

namespace BrixGame;

/// <summary>The ways of ships and flyers, as the tables write them: x, y and z of one point after the other.</summary>
internal static class TablePath
{
    /// <summary>Puts the whole points of a row into the list, in the place of what it held.</summary>
    public static void Read(float[]? values, List<Vector3> points)
    {
        points.Clear();
        for (var i = 0; i + 2 < values?.Length; i += 3)
            points.Add(new Vector3(values[i], values[i + 1], values[i + 2]));
    }

    /// <summary>The first point; zero without one.</summary>
    public static Vector3 Point(float[]? values) => values is [var x, var y, var z, ..] ? new Vector3(x, y, z) : Vector3.Zero;

    /// <summary>Sends the tween along the points, from their beginning.</summary>
    /// <param name="ease">The name of an <see cref="EaseType"/>.</param>
    public static void Follow(this TweenPath tween, List<Vector3> points, string ease, float seconds, EventDelegate.Callback arrived, float delay = 0)
    {
        tween.movePath.Clear();
        tween.movePath.AddRange(points);
        tween.RestPath();
        (tween.easeType, tween.duration, tween.delay) = (Enum.Parse<EaseType>(ease), seconds, delay);
        tween.ResetData();
        tween.ResetToBeginning();
        tween.SetOnFinished(arrived);
        tween.PlayForward();
    }
}
