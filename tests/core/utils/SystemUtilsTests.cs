/*
 * Covers the small helpers for dates, texts, geometry, pooling, encryption and vectors, each with
 * values that can be worked out by hand. The cases favour borders: halves that round, rays that
 * run parallel to a plane, segments that only touch, and directions of no length. Two classes are
 * named SysUtil, so the one in BrixEngine.Implement goes by the alias EngineUtil here.
 */
using System.Numerics;
using Stage;
using Utils;
using EngineUtil = BrixEngine.Implement.SysUtil;

namespace Tests.Core;

public class SystemUtilsTests
{
    [Fact]
    public void Dates_and_time_stamps_keep_their_kind()
    {
        // Halves go to the even second: 1.5 and 2.5 both give 2. The second line uses a local time
        // and expects no shift, so its clock reading is taken as it stands in any time zone.
        Assert.Equal(2, SysUtil.DateTimeToUnixTimestamp(new DateTime(1970, 1, 1, 0, 0, 1, 500, DateTimeKind.Utc)));
        Assert.Equal(2, SysUtil.DateTimeToUnixTimestamp(new DateTime(1970, 1, 1, 0, 0, 2, 500, DateTimeKind.Local)));
        // One day in milliseconds. Comparing DateTime values ignores their kind, so only the clock
        // reading is checked.
        Assert.Equal(new DateTime(1970, 1, 2), SysUtil.UnixTimestampToDateTime(DateTimeKind.Local, 86400000));
    }

    /// <summary>
    /// 2,537,697,600 seconds do not fit into a signed 32-bit number, whose limit is 2,147,483,647.
    /// The 999 ms at the end must be dropped, or the equality would fail.
    /// </summary>
    [Fact]
    public void A_server_time_after_2038_is_a_date_after_2038() =>
        Assert.Equal(new DateTime(2050, 6, 1, 12, 0, 0, DateTimeKind.Utc), DateUtil.ToDateTime(2_537_697_600_999).ToUniversalTime());

    [Fact]
    public void Texts_are_cleaned()
    {
        Assert.Equal("hello_world_two", SysUtil.GetPureStr("  Hello World-Two\t"));
        Assert.Equal("abc", SysUtil.RmEnterKeyInStr("abc\r\n\n"));
        Assert.Equal(["a", "b"], SysUtil.SplitString("a,,b", ","));
        Assert.Equal("900150983cd24fb0d6963f7d28e17f72", SysUtil.GetMD5Str("abc"));
        // The hash is taken over ASCII bytes, in which a character outside that range turns into a
        // question mark, so these two texts share one hash.
        Assert.Equal(SysUtil.GetMD5Str("a?c"), SysUtil.GetMD5Str("a中c"));
    }

    /// <summary>
    /// The plane lies at height 1 and the ray starts at height 10. Straight down it meets the plane
    /// at (0, 1, 0) even though the direction has length 2; upward and sideways it misses, and the
    /// position is zero.
    /// </summary>
    [Theory]
    [InlineData(0, -2, 0, true)]
    [InlineData(0, 1, 0, false)]
    [InlineData(1, 0, 0, false)]
    public void A_ray_meets_only_the_plane_in_front_of_it(float x, float y, float z, bool meets)
    {
        Assert.Equal(meets, SysUtil.RaycastPlane(new Vector3(0, 10, 0), new Vector3(x, y, z), new Plane(Vector3.UnitY, -1), out var position));
        Assert.Equal(meets ? Vector3.UnitY : Vector3.Zero, position);
    }

    [Theory]
    [InlineData(0, 0, 2, 2, 0, 2, 2, 0, true)]
    [InlineData(0, 0, 1, 1, 1, 1, 2, 0, true)] // only ends touch
    [InlineData(0, 0, 2, 0, 1, 0, 3, 0, false)] // on one line
    [InlineData(0, 0, 1, 1, 2, 0, 3, 1, false)]
    [InlineData(0, 0, 4, 4, 3, 0, 4, 1, false)] // boxes overlap, lines do not
    public void Segments_meet_or_not(float ax, float ay, float bx, float by, float cx, float cy, float dx, float dy, bool meets) =>
        Assert.Equal(meets, MathUtil.LineIntersect(new(ax, ay), new(bx, by), new(cx, cy), new(dx, dy)));

    [Theory]
    [InlineData(0, 5, 3)] // beside the middle of a slope
    [InlineData(-3, -4, 5)] // behind an end
    public void The_distance_to_a_segment_ends_at_its_ends(float x, float y, float expected)
    {
        // The expected distance picks the segment. The point (0, 5) is 3 above the middle (0, 2)
        // of the first; (-3, -4) lies before the start of the second, so its distance is that to
        // the origin, 5. The z values differ on purpose, as they must not count.
        var (from, to) = expected == 3 ? (new Vector3(-4, 2, 9), new Vector3(4, 2, 0)) : (Vector3.Zero, new Vector3(2, 2, 0));
        Assert.Equal(expected, MathUtil.PointToSegDist(new Vector3(x, y, 7), from, to), 4);
    }

    [Fact]
    public void Boxes_and_powers()
    {
        // The origin is the middle of the bottom face: a size of 2, 4, 6 spans x from -1 to 1, y
        // from 0 to 4 and z from -3 to 3.
        Assert.Equal(new Vector3(-1, 0, -3), MathUtil.DimensionToBound(new Vector3(2, 4, 6), MathUtil.BoundOriginType.BOT_BOTTOM_CENTER).Min);
        // One side of length zero is enough to make a box invalid.
        Assert.True(MathUtil.IsBoundsInvalide(Bounds.Around(Vector3.Zero, new Vector3(1, 0, 1))));
        Assert.Equal([0, 64, 1024], new[] { 100, 101, 1024 }.Select(MathUtil.GetBinaryNumberMax));
    }

    [Fact]
    public void A_pool_gives_back_the_longest_idle_and_refuses_what_is_too_much()
    {
        var pool = new MemoryPool<string>(2);
        // With room for two, the third Free is refused and c is not kept, so the third Alloc finds
        // nothing and gives null.
        Assert.Equal([true, true, false], new[] { "a", "b", "c" }.Select(pool.Free));
        Assert.Equal(["a", "b", null], new[] { pool.Alloc(), pool.Alloc(), pool.Alloc() });
    }

    [Fact]
    public void The_stream_cipher_matches_its_published_example()
    {
        var text = "Plaintext"u8.ToArray();
        var cipher = new RC4("Key"u8);
        // The key stream goes on from one call to the next, so four bytes and then the rest must
        // give the same result as one pass. Starting it anew for the second call would spoil the
        // later bytes.
        cipher.Crypt(text, 0, 4);
        cipher.Crypt(text, 4);
        Assert.Equal("BBF316E8D940AF0AD3", Convert.ToHexString(text));
    }

    /// <summary>
    /// Casting cuts the fraction off: -2.9 becomes -2, where rounding down would give -3.
    /// </summary>
    [Theory]
    [InlineData(2.9f, 3.1f, 2, 3)]
    [InlineData(-2.9f, -0.5f, -2, 0)]
    public void A_place_on_the_grid_loses_its_fractions_toward_zero(float x, float y, int gridX, int gridY)
    {
        var place = V2Chg.Dv2ToSceneV2(new Vector2(x, y));
        Assert.Equal((gridX, gridY), (place.X, place.Y));
        Assert.Equal(new Vector2(gridX, gridY), V2Chg.Dv2ToSceneV2(place));
    }

    /// <summary>
    /// Yaw 90 turns forward to the right and pitch 90 turns it down, each shortened from length 5
    /// to 1. A vector of no length must stay zero, as dividing by its length would give NaN.
    /// </summary>
    [Theory]
    [InlineData(0, 90, 5, 1, 0)]
    [InlineData(90, 0, 5, 0, -1)]
    [InlineData(0, 90, 0, 0, 0)]
    public void A_turned_direction_has_length_one_unless_there_was_none(float pitch, float yaw, float forward, float x, float y) =>
        Assert.True(Vector3.Distance(new Vector3(x, y, 0), VectorUtil.GetRotateDir(pitch, yaw, 0, new Vector3(0, 0, forward))) < 0.001f);

    [Fact]
    public void On_the_ground_heights_do_not_count()
    {
        // The points differ by about a millionth in x and by 8 in height: equal on the ground,
        // different in space, and too close for a direction between them.
        var (high, low) = (new Vector3(1, 5, 2), new Vector3(1.000001f, -3, 2));
        Assert.Equal((true, false), (EngineUtil.IsEqualXZ(high, low), EngineUtil.IsEqual(high, low)));
        Assert.Equal(Vector3.Zero, EngineUtil.MakeOrientation(high, low));
        // The direction runs from the second point to the first: (3, 4) on the ground has length
        // 5, which gives 0.6 and 0.8.
        Assert.Equal(new Vector3(0.6f, 0, 0.8f), EngineUtil.MakeOrientation(new Vector3(4, 9, 6), high));
    }
}
