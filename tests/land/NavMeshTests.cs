/*
 * Checks the navigation mesh from cutting to searching: levels described as text become mesh
 * bytes, which are loaded into a DetourMgr and asked for paths, rays and heights. For random
 * places a RopeJudge built from the same bytes gives a second opinion on what is ground and how
 * long the shortest way is. Other tests use small layouts whose distances can be reckoned by hand.
 * The mesh must be loaded before Pairs is enumerated, because Pairs asks for the height of the
 * ground at each place.
 */
using System.Numerics;
using BrixEngine;
using BrixEngine.Implement;
using Builder.Levels;
using Tests.Stage;

namespace Tests.Land;

[Collection("stage")]
public sealed class NavMeshTests : StageFixture
{
    /// <summary>
    /// One bit for each kind of ground, so that a mask can combine them: 3 lets a walker walk and
    /// swim but bars him from the door.
    /// </summary>
    private const int Walk = 1, Swim = 2, Door = 4;

    /// <summary>Two rooms with a door between them, a pond in the left one and a closed pen in the right one.</summary>
    private const string Rooms = """
        size 40 20
        height 2
        hill 30 4 4 1
        navmesh rooms radius 0.5
        walk, 0 0, 40 0, 40 20, 0 20
        walk door, 19 8, 21 8, 21 12, 19 12
        block, 19 0, 21 0, 21 8, 19 8
        block, 19 12, 21 12, 21 20, 19 20
        block, 32 12, 40 12, 40 13, 32 13
        block, 32 12, 33 12, 33 20, 32 20
        pond 0.4, 6 10, 9 6, 12 10, 9 14
        """;

    private readonly DetourMgr paths = new();

    [Fact]
    public void A_thousand_paths_between_trees_and_walls_stay_on_the_ground_and_are_the_shortest()
    {
        var navmesh = Lands.Of("""
            size 36 36
            hill 10 24 9 2
            navmesh field
            walk, 0 0, 36 0, 36 36, 20 36, 20 30, 0 30
            pond 0.4, 22 10, 26 7, 29 11, 25 15
            row wall apart 2, 4 6, 16 6, 16 18, 8 18
            scatter fir 9 apart 3, 2 2, 34 30
            scatter crate 8 apart 3 scale 1 3, 2 2, 34 30
            """).Make("navmesh_field.bytes");
        paths.LoadNavMesh(navmesh);
        var judge = new RopeJudge(navmesh, Walk);

        foreach (var (start, end) in Pairs(judge, 36))
        {
            var path = PathOf(Walk, start, end);
            Assert.All(path.Zip(path.Skip(1)), leg => Assert.True(judge.Covers(leg.First, leg.Second), $"{leg} leaves the ground"));
            // The judge answers infinity where no way exists, and then there is no length to
            // compare. Elsewhere the path may be longer than the judge's by 0.2 percent and a
            // centimetre.
            var shortest = judge.Shortest(start, end);
            if (float.IsFinite(shortest))
                Assert.InRange(path.Zip(path.Skip(1), NavMesh.Distance).Sum(), shortest - 0.01f, shortest * 1.002f + 0.01f);
        }
    }

    [Fact]
    public void On_the_meadow_paths_stay_on_the_ground_and_rays_stop_at_its_edges()
    {
        var navmesh = Lands.OfGame("meadow").Make("navmesh_meadow_pack.bytes");
        paths.LoadNavMesh(navmesh);
        var judge = new RopeJudge(navmesh, Walk | Swim);

        foreach (var (start, end) in Pairs(judge, 64))
        {
            Assert.Equal(DetourState.DT_SUCCESS, paths.Raycast(null, start, end, out var hit));
            Assert.True(judge.Covers(start, hit), $"the ray from {start} to {end} went too far");
            // A ray that does not reach its goal must have been stopped by something: either the
            // line drawn half a metre further leaves the ground, or the hit lies within a
            // centimetre of an edge, which the ray may have brushed while the judge still sees
            // ground ahead.
            Assert.True(
                NavMesh.Distance(hit, end) < 1e-3f
                    || !judge.Covers(start, hit + Vector3.Normalize((end - start) with { Y = 0 }) * 0.5f)
                    || IsGrazing(hit),
                $"the ray from {start} to {end} stopped at {hit}");

            // Whoever has walked up to an edge goes on from there.
            var path = PathOf(0, hit, end);
            Assert.All(path.Zip(path.Skip(1)), leg => Assert.True(judge.Covers(leg.First, leg.Second), $"{leg} leaves the ground"));
            Assert.All(path, point => Assert.True(paths.IsPositionWalkable(null, point)));
        }

        // The judge is a hair more generous than the mesh.
        bool IsGrazing(Vector3 hit) => new[] { Vector3.UnitX, -Vector3.UnitX, Vector3.UnitZ, -Vector3.UnitZ }.Any(side => !judge.Covers(hit + side * 0.01f));
    }

    [Fact]
    public void The_mesh_follows_the_meadows_hills()
    {
        paths.LoadNavMesh(Lands.OfGame("meadow").Make("navmesh_meadow_pack.bytes"));

        // The first three places are asked for at height 0 although the ground there is up to 5.2
        // high, so the given height must not limit the answer.
        Assert.Equal(2, paths.GetHeight(null, new Vector3(30, 0, 26)), 0.05f);
        Assert.Equal(5.2f, paths.GetHeight(null, new Vector3(45, 0, 47)), 0.25f);
        Assert.Equal(0.7f, paths.GetHeight(null, new Vector3(15, 0, 45)), 0.25f);
        Assert.Equal(0, paths.GetHeight(null, new Vector3(26.8f, 2, 34.6f)));
    }

    /// <summary>
    /// The walker starts at (2, 10). Without Door he gets no further than x = 19, where the door's
    /// ground begins. The goal at z = 13.6 lies in the closed pen, whose wall from z = 12 is
    /// widened by the radius 0.5, so 11.5 is the nearest he can get. A straight walk has 2 points;
    /// without Swim he must bend round the pond, and null asks for more than 2.
    /// </summary>
    [Theory]
    [InlineData(0, 37, 10, 37, 10, 2)]
    [InlineData(Walk | Swim | Door, 37, 10, 37, 10, 2)]
    [InlineData(Walk | Swim, 37, 10, 19, 10, 2)]
    [InlineData(Walk | Swim | Door, 36, 13.6f, 36, 11.5f, 2)]
    [InlineData(Walk | Swim, 16, 10, 16, 10, 2)]
    [InlineData(Walk, 16, 10, 16, 10, null)]
    public void A_walker_gets_as_near_to_his_goal_as_his_kinds_of_ground_allow(int mask, float x, float z, float reachedX, float reachedZ, int? points)
    {
        paths.LoadNavMesh(Lands.Of(Rooms).Make("navmesh_rooms.bytes"));

        var path = PathOf(mask, new Vector3(2, 2, 10), new Vector3(x, 2, z));

        Assert.Equal(0, Vector3.Distance(new Vector3(reachedX, 2, reachedZ), path[^1]), 0.01f);
        Assert.True(points is null ? path.Count > 2 : path.Count == points, $"{path.Count} points");
    }

    /// <summary>
    /// The ground begins at x = 0 and lies at height 2. A start 1 beside it and 3 above it is still
    /// drawn onto it, but 3 beside it or 5 above it is too far. A NaN has to end in the same error
    /// as a place without ground.
    /// </summary>
    [Theory]
    [InlineData(-3, 2, 10, 5, DetourState.DT_ERR_NO_NEAR_START)]
    [InlineData(2, 7, 10, 5, DetourState.DT_ERR_NO_NEAR_START)]
    [InlineData(float.NaN, 2, 10, 5, DetourState.DT_ERR_NO_NEAR_START)]
    [InlineData(2, 2, 10, 90, DetourState.DT_ERR_NO_NEAR_END)]
    [InlineData(2, 2, 10, float.NaN, DetourState.DT_ERR_NO_NEAR_END)]
    [InlineData(-1, 5, 10, 5, DetourState.DT_SUCCESS)]
    public void A_search_that_fails_says_why(float x, float y, float z, float endX, int state)
    {
        paths.LoadNavMesh(Lands.Of(Rooms).Make("navmesh_rooms.bytes"));

        Assert.Equal(state, paths.FindStraightPath(null, new Vector3(x, y, z), new Vector3(endX, 2, 3), out var path));
        Assert.Equal(state == DetourState.DT_SUCCESS, path!.Count > 0);
    }

    [Fact]
    public void A_path_with_too_many_corners_is_cut_off()
    {
        // The teeth reach into the corridor by turns: odd ones fill z from 2 to 7, even ones from
        // -1 to 4. The path must swing from one side to the other 300 times, which gives more
        // corners than MaxPoints, and the cut path still counts as a success.
        var teeth = Enumerable.Range(1, 300).Select(static i => Area.Box(new Vector2(i * 3, i % 2 * 3 - 1), new Vector2(i * 3 + 1, i % 2 * 3 + 4)));
        paths.LoadNavMesh(NavMeshFile.Write(new NavMeshCutter(static _ => 1).Cut([(Area.Box(Vector2.Zero, new Vector2(905, 6)), Walk)], teeth, 0.25f, float.PositiveInfinity)));

        Assert.Equal(PathFinding.MaxPoints, PathOf(0, new Vector3(1, 1, 3), new Vector3(904, 1, 3)).Count);
    }

    [Fact]
    public void Damaged_data_is_reported_by_name_or_still_answers()
    {
        var whole = Lands.Of(Rooms).Make("navmesh_rooms.bytes");
        // Data of the wrong length, be it cut short, empty or one byte too long, has to be
        // refused, and afterwards there is no mesh to search.
        Assert.All([whole[..^1], whole[..10], [], [.. whole, 0]], (byte[] bytes) => Assert.False(paths.LoadNavMesh(bytes, "navmesh_rooms.bytes")));
        Assert.Equal(DetourState.DT_ERR_NO_MESH, paths.FindStraightPath(null, Vector3.One, Vector3.One, out _));

        // The fixed seed flips the same bits in each run. The answers are not compared, since a
        // flipped bit may leave a readable mesh; the searches only must not throw.
        var chance = new Random(1);
        for (var i = 0; i < 2000; i++)
        {
            var bytes = whole.ToArray();
            bytes[chance.Next(bytes.Length)] ^= (byte)(1 << chance.Next(8));
            paths.LoadNavMesh(bytes, "navmesh_rooms.bytes");
            paths.FindStraightPath(null, new Vector3(2, 2, 2), new Vector3(30, 2, 18), out _);
            paths.Raycast(null, new Vector3(2, 2, 10), new Vector3(38, 2, 11), out _);
        }

        Assert.All(Problems, problem => Assert.Contains("navmesh_rooms.bytes is damaged", problem));
        // The 4 loads of wrong length and the 2000 with a flipped bit may report one problem each,
        // hence 2004 at most; fewer than 1000 would mean that too much damage goes unnoticed.
        Assert.InRange(Problems.Count, 1000, 2004);
    }

    [Fact]
    public void A_level_that_is_left_answers_no_more()
    {
        paths.LoadNavMesh(Lands.Of(Rooms).Make("navmesh_rooms.bytes"));
        var start = new Vector3(15, 2, 3);
        // The wall from x = 19 is widened by the radius 0.5 and so begins at 18.5, which is 3.5
        // away from 15.
        Assert.Equal(3.5f, paths.Detour!.RaycastDistance(null, start, Vector3.UnitX), 0.01f);

        paths.UnLoad();

        // Without a mesh each query gives a plain answer instead of throwing, and FixStartPoint
        // hands back the point it was given.
        Assert.Equal(
            (DetourState.DT_ERR_NO_MESH, false, 0, start),
            (paths.Raycast(null, start, start, out _), paths.IsPositionWalkable(null, start), paths.GetHeight(null, start), paths.FixStartPoint(start)));
    }

    private List<Vector3> PathOf(int mask, Vector3 start, Vector3 end)
    {
        // Mask 0 stands for a search without a sender, which gets as far as one with all three
        // kinds of ground.
        Assert.Equal(DetourState.DT_SUCCESS, paths.FindStraightPath(mask == 0 ? null : new Walker(mask), start, end, out var path));
        return path!;
    }

    /// <summary>Every other place is a round number, and so lies on the lines along which the mesh is cut.</summary>
    private IEnumerable<(Vector3, Vector3)> Pairs(RopeJudge judge, float size)
    {
        var chance = new Random(7);
        return Enumerable.Range(0, 1000).Select(_ => (Place(), Place()));

        Vector3 Place()
        {
            var place = new Vector3(chance.NextSingle(), 0, chance.NextSingle()) * size;
            place = chance.Next(2) == 0 ? place : Vector3.Round(place);
            // Places off the ground are drawn again until one fits. The height is filled in
            // because a search finds no ground for a start too far above it.
            return judge.Covers(place) ? place with { Y = paths.GetHeight(null, place) } : Place();
        }
    }

    private sealed class Walker(int mask) : IDetourSender
    {
        public int GetMotionAilityFlags() => mask;
    }
}
