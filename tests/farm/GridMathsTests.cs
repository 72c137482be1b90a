/*
 * Checks the double precision vectors FV2 and FV3 and the number functions in Mathd. FV3 is
 * compared with System.Numerics on random vectors, and FV2 is then compared with FV3, so an error
 * in FV3 shows in the first test before it can mislead the second. The remaining tests pin down
 * edge cases with fixed numbers: ties, empty input, equal ends, angles past a full turn and
 * parallel lines.
 */
using System.Numerics;
using CsCheck;
using Plotmere;

namespace Tests.FarmWorld;

/// <summary>The map's numbers and vectors in double precision.</summary>
public sealed class GridMathsTests
{
    /// <summary>
    /// Parts run from -9.0 to 9.0 in steps of 0.1. X is never zero, so a vector keeps a direction
    /// even when it loses its depth, and normalizing it is defined.
    /// </summary>
    private static readonly Gen<FV3> vectors = Gen.Int[-90, 90].Array[3].Where(static parts => parts[0] != 0).Select(static parts => new FV3(parts[0] / 10.0, parts[1] / 10.0, parts[2] / 10.0));

    [Fact]
    public void Vectors_in_space_agree_with_those_of_the_base_library() => Gen.Select(vectors, vectors).Sample(static (a, b) =>
    {
        var (u, v) = (Single(a), Single(b));
        var normal = Vector3.Normalize(v);
        Near(Vector3.Cross(u, v), FV3.Cross(a, b));
        Near(Vector3.Reflect(u, normal), FV3.Reflect(a, b.normalized));
        Near(Vector3.Lerp(u, v, 0.25f), FV3.Lerp(a, b, 0.25));
        Near(Vector3.Min(u, v) - Vector3.Max(u, v) * v, FV3.Min(a, b) - FV3.Scale(FV3.Max(a, b), b));
        // Exclude takes the normal first and the vector second, and the normal need not have
        // length 1.
        Near(u - normal * Vector3.Dot(u, normal), FV3.Exclude(b, a));
        Near(Vector3.Normalize(u) * MathF.Min(u.Length(), 4), FV3.ClampMagnitude(a, 4));
        // A step of 3 leaves the distance less 3, or nothing when the target is nearer than that.
        Assert.Equal(Math.Max(0, Vector3.Distance(u, v) - 3), FV3.Distance(FV3.MoveTowards(a, b, 3), b), 0.001);
        Assert.Equal(Vector3.Dot(Vector3.Normalize(u), normal), Math.Cos(double.DegreesToRadians(FV3.Angle(a, b))), 0.001);
    });

    [Fact]
    public void Vectors_in_the_plane_are_those_in_space_without_depth() => Gen.Select(vectors, vectors).Sample(static (first, second) =>
    {
        // The conversion to FV2 drops Z; turning the results back into FV3 sets them beside those
        // in space.
        FV2 a = first, b = second;
        // 1.5 lies beyond the end, so both types must treat an overshoot alike.
        Assert.True(FV3.Lerp(a, b, 1.5) == (FV3)FV2.Lerp(a, b, 1.5));
        Assert.True(FV3.MoveTowards(a, b, 3) == (FV3)FV2.MoveTowards(a, b, 3));
        Assert.True(FV3.ClampMagnitude(a, 4) == (FV3)FV2.ClampMagnitude(a, 4));
        Assert.True(FV3.Scale(FV3.Min(a, b), FV3.Max(a, b)) == (FV3)FV2.Scale(FV2.Min(a, b), FV2.Max(a, b)));
        Assert.Equal(FV3.Angle(a, b), FV2.Angle(a, b), 0.001);
    });

    [Fact]
    public void A_vector_that_is_too_short_has_no_direction_and_equals_nothing_only_roughly()
    {
        // The limit for having a direction lies between these lengths: 0.000001 gives zero,
        // 0.00002 a unit vector.
        Assert.Equal((FV2.zero, FV2.right), (new FV2(1e-6, 0).normalized, new FV2(2e-5, 0).normalized));
        Assert.Equal(FV3.zero, FV3.Project(FV3.one, FV3.zero));
        // The operator == allows a small difference, while Equals wants the exact numbers.
        Assert.Equal((true, false), (new FV3(0, 1e-6) == FV3.zero, new FV3(0, 1e-6).Equals(FV3.zero)));
    }

    /// <summary>
    /// The columns are start, target, shortest turn, half way and five degrees on. From 350 to 10
    /// the turn is +20, and half way is 360, not wrapped to 0. From -720 to 2 only 2 degrees
    /// remain, so a step of 5 stops at -718.
    /// </summary>
    [Theory]
    [InlineData(350, 10, 20, 360, 355)]
    [InlineData(10, 350, -20, 0, 5)]
    [InlineData(0, 180, 180, 90, 5)]
    [InlineData(-720, 2, 2, -719, -718)]
    public void Angles_turn_the_short_way(double from, double to, double turn, double halfWay, double fiveDegreesOn) =>
        Assert.Equal((turn, halfWay, fiveDegreesOn), (Mathd.DeltaAngle(from, to), Mathd.LerpAngle(from, to, 0.5), Mathd.MoveTowardsAngle(from, to, 5)));

    [Fact]
    public void Numbers_keep_their_rules_at_the_edges()
    {
        // Halves go to the even neighbour: 2.5 gives 2 and 3.5 gives 4.
        Assert.Equal([2, 4, -2, -4], new[] { 2.5, 3.5, -2.5, -3.5 }.Select(Mathd.RoundToInt));
        // Equal ends give 0 instead of a division by zero. Ends may run downwards: from 10 to 0,
        // 2.5 is 0.75 of the way. Values outside are held to 0 and 1.
        Assert.Equal([0, 0.75, 1, 0], [Mathd.InverseLerp(5, 5, 7), Mathd.InverseLerp(10, 0, 2.5), Mathd.InverseLerp(10, 0, -1), Mathd.InverseLerp(0, 10, -1)]);
        // The value runs up to 2 and back, so 3 gives 1, and -1 counts like 3.
        Assert.Equal([1, 2, 1, 1], new double[] { 1, 2, 3, -1 }.Select(static time => Mathd.PingPong(time, 2)));
        // Gamma keeps the sign: (2 / 4)² * 4 is 1, hence -1 for -2, and 5 is past the maximum and
        // stays. SmoothStep at 0.25 is 0.15625 of 20, which is 3.125.
        Assert.Equal([-1, 5, 3.125], [Mathd.Gamma(-2, 4, 2), Mathd.Gamma(5, 4, 2), Mathd.SmoothStep(0, 20, 0.25)]);
        Assert.Equal((1, 0), (Mathd.Sign(0), Mathd.Min(Array.Empty<double>())));
        Assert.Equal((true, false), (Mathd.Approximately(1e9, 1e9 + 1), Mathd.Approximately(0, 1e-30)));
    }

    /// <summary>
    /// The cases are no speed limit, a low limit, and a step much longer than the smoothing time of
    /// 0.3.
    /// </summary>
    [Theory]
    [InlineData(1 / 60.0, double.PositiveInfinity)]
    [InlineData(1 / 60.0, 4)]
    [InlineData(2, 100)]
    public void A_damped_follower_arrives_within_its_speed_and_never_runs_past(double step, double topSpeed)
    {
        var (number, speed, vector, velocity) = (0.0, 0.0, FV3.zero, FV3.zero);
        for (var i = 0; i < 600; i++)
        {
            var before = number;
            number = Mathd.SmoothDamp(number, 10, ref speed, 0.3, topSpeed, step);
            // The target (6, 0, 8) has length 10, so the vector's length must keep pace with the
            // plain number. Both speeds are passed by reference and carry over from step to step.
            vector = FV3.SmoothDamp(vector, new FV3(6.0, 0, 8), ref velocity, 0.3, topSpeed, step);
            Assert.InRange(number, before, Math.Min(10, before + topSpeed * step));
            Assert.Equal(number, vector.magnitude, 1e-6);
        }
        Assert.Equal(10, number, 1e-6);
    }

    /// <summary>
    /// Each line is tried against the one from (0,0) to (4,4). The second starts right on it, which
    /// counts as crossing; the third reaches (2,2) only when lengthened; the fourth is parallel.
    /// </summary>
    [Theory]
    [InlineData(0, 4, 4, 0, true, true)]
    [InlineData(2, 2, 3, 1, true, true)]
    [InlineData(3, 1, 4, 0, true, false)]
    [InlineData(1, 0, 5, 4, false, false)]
    public void Lines_cross_where_segments_may_fall_short(double x1, double y1, double x2, double y2, bool linesCross, bool segmentsCross)
    {
        // FV2.up is a marker: when nothing crosses, the ref argument must come back unchanged.
        var (ofLines, ofSegments, crossing) = (FV2.up, FV2.up, new FV2(2, 2));

        Assert.Equal(linesCross, Mathd.LineIntersection(FV2.zero, new FV2(4, 4), new FV2(x1, y1), new FV2(x2, y2), ref ofLines));
        Assert.Equal(segmentsCross, Mathd.LineSegmentIntersection(FV2.zero, new FV2(4, 4), new FV2(x1, y1), new FV2(x2, y2), ref ofSegments));

        Assert.Equal((linesCross ? crossing : FV2.up, segmentsCross ? crossing : FV2.up), (ofLines, ofSegments));
    }

    [Fact]
    public void The_parts_of_a_vector_are_reached_by_their_numbers()
    {
        var (space, plane) = (new FV3(1, 2, 3), new FV2(4, 5));

        (space[0], space[1], space[2], plane[0], plane[1]) = (space[2], plane[0], plane[1], space[1], space[0]);

        // The right side of the tuple is read in full before anything is written, so the values
        // swap to (3, 4, 5) and (2, 1) without a helper variable.
        Assert.Equal((new FV3(-3, -4, -5), new FV2(-2, -1)), (-space, -plane));
        Assert.ThrowsAny<SystemException>(() => space[3]);
        Assert.ThrowsAny<SystemException>(() => plane[2] = 0);
    }

    private static Vector3 Single(FV3 vector) => Utils.V3Chg.FV3ToVector3(vector);

    /// <summary>
    /// Single rounds to float, so the comparison leaves room for 0.001.
    /// </summary>
    private static void Near(Vector3 expected, FV3 actual) => Assert.InRange(Vector3.Distance(expected, Single(actual)), 0, 0.001f);
}
