using System.Numerics;

namespace BrixGame;

/// <summary>A smooth curve through points.</summary>
public class CRSpline
{
    /// <summary>The points, with one more at each end that gives the curve its direction there.</summary>
    public Vector3[] pts;

    public CRSpline(Vector3[] path)
    {
        // A single point is a curve that stays there.
        if (path.Length == 1)
            path = [path[0], path[0]];
        pts = [path[0] + (path[0] - path[1]), .. path, path[^1] + (path[^1] - path[^2])];
        // A closed path runs through its seam without a kink.
        if (path.Length > 2 && Vector3.DistanceSquared(path[0], path[^1]) < 1e-10f)
            (pts[0], pts[^1]) = (path[^2], path[1]);
    }

    /// <summary>The point at a share of the way; all sections between two points count alike.</summary>
    public Vector3 Interp(float t)
    {
        var sections = pts.Length - 3;
        var i = Math.Clamp((int)MathF.Floor(t * sections), 0, sections - 1);
        var u = t * sections - i;
        var (a, b, c, d) = (pts[i], pts[i + 1], pts[i + 2], pts[i + 3]);
        return 0.5f * ((-a + 3 * b - 3 * c + d) * (u * u * u) + (2 * a - 5 * b + 4 * c - d) * (u * u) + (-a + c) * u + 2 * b);
    }
}
