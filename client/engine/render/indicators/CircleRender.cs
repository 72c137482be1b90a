/*
 * Turns a centre and a radius into a ring of points for the base to draw, or null when the data do
 * not fit.
 */
using System.Numerics;
using Stage;

namespace BrixEngine;

/// <summary>A level circle. Its data are the centre and the radius.</summary>
public sealed class CircleRender(object? data, Color color, float duration)
    : RenderBase(data is object[] and [Vector3 centre, float radius] ? Around(centre, radius) : null, color, duration)
{
    private const int mAngleInterval = 15;

    private static IEnumerable<Vector3> Around(Vector3 centre, float radius)
    {
        // Includes 360, so 25 points close 24 strokes; the remainder makes the last point equal
        // the first.
        for (var degrees = 0; degrees <= 360; degrees += mAngleInterval)
        {
            var (sin, cos) = MathF.SinCos(float.DegreesToRadians(degrees % 360));
            yield return centre + new Vector3(cos, 0, sin) * radius;
        }
    }
}
