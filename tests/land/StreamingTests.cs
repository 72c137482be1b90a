/*
 * Runs whole levels through the engine to check that pieces of ground come, stay and go as they
 * should. The constructor packs two levels into a test bundle: an island whose cells follow the
 * hero, and a field that EnterField fills with tiles. EnterIsland and EnterField load a level and
 * wait until it reports itself ready, which timesReady counts. The tests then compare the cells
 * present with those in view, and Lent with the number of cells, so that a lost or doubled
 * reference shows up.
 */
using System.Numerics;
using BrixEngine;
using BrixEngine.Implement;
using Builder.Levels;
using Stage;
using Tests.Content;
using Tests.Core;

namespace Tests.Land;

/// <summary>Levels whose ground comes in pieces: an island of cells, and a field of tiles.</summary>
[Collection("stage")]
public sealed class StreamingTests : EngineFixture
{
    /// <summary>
    /// The island has 6 by 6 chunks of 10, numbered row by row: a hero at (55, 5) stands in column
    /// 5 of row 0, which is chunk 5, and one at (25, 25) in chunk 2 * 6 + 2 = 14.
    /// </summary>
    private const int Side = 6, ChunkSize = 10, FramesASecond = 30;
    private const string Common = """{ "name": "terrain" }, { "tag": "MainCamera", "Camera": true, "CameraControl": true }""";

    private readonly Transform hero;
    private int timesReady;

    public StreamingTests()
    {
        hero = new SceneObject("hero").Transform;
        ComponentTypes.Register(typeof(TerrainBehaviour).Assembly);
        var ids = Enumerable.Range(0, Side * Side).ToList();
        var chunks = string.Join(',', ids.Select(static id => $$"""{ "name": "Chunk {{id}}", "children": [{ "name": "LOD_0" }] }"""));
        // Each cell stores its own number as its x, so that its place tells whether the stored
        // setting was applied: the cell of chunk 1 has to stand at (1, 0, 0).
        var files = ids.ToDictionary(static id => $"island_Chunk_{id}_LOD_0.template", static id => Text($$"""
            { "MeshRenderer": true, "MeshLightmapSetting": { "lightmapIndex": 1 }, "BigTerrainXSetting": { "selfPos": [{{id}}, 0, 0] } }
            """));
        files["island_pack.scene"] = Text($$"""
            [{{Common}},
             { "name": "TerrainX", "TerrainBehaviour": { "mWidth": {{Side * ChunkSize}}, "mHorizontalChunkNum": {{Side}}, "mVerticalChunkNum": {{Side}} }, "children": [{{chunks}}] }]
            """);
        files["field.scene"] = Text($"[{Common}]");
        files["tile.template"] = Text("""{ "children": [{ "name": "my AStars" }, { "name": "ground", "MeshRenderer": true, "MeshLightmapSetting": { "lightmapScaleOffset": 0.5 } }] }""");
        files["tile.bytes"] = TileGrid.Write(30, 30, 1, static (_, _) => (false, 1));
        files["day.png"] = files["dusk.png"] = Pictures.EncodePng([255, 255, 255, 255], 1, 1);
        Packaged["levels.bundle"] = new TestBundle(
            [.. files.Keys.Select(AssetKinds.NameOf)],
            [],
            files.Aggregate(new BundleFile(), static (bundle, file) => bundle.With(file.Key, file.Value)).ToBytes());
        StartEngine();
        // The hero is made before a level is loaded and has to outlive the change of scene.
        hero.SceneObject.KeepAcrossScenes();
        Scene.OnDynamicLoadedOk += () => timesReady++;
    }

    private static BrixGameScene Scene => BrixRoot.SceneImp;

    private static TerrainBehaviour Terrain => SceneObject.Find("TerrainX")!.Get<TerrainBehaviour>()!;

    /// <summary>The cells that hang in the terrain, by the numbers of their chunks.</summary>
    private static List<int> Cells => [.. Terrain.SceneObject.GetAllInChildren<BigTerrainXSetting>().Select(static cell => cell.Transform.Parent!.Parent!.SiblingIndex)];

    /// <summary>
    /// Sums the references still held on the bundle's assets; an asset that is not in the cache
    /// counts as 0, so 0 means that all have been given back.
    /// </summary>
    private int Lent => Packaged["levels.bundle"].Assets.Sum(name => Cache.GetAssetInCache(name)?.Reference ?? 0);

    [Fact]
    public void In_ten_minutes_of_walking_no_cell_is_there_twice_or_missing_and_none_stays_behind()
    {
        EnterIsland();
        var (chance, goal, counts) = (new Random(2), hero.Position, new List<int>());
        for (var minute = 0; minute < 10; minute++)
        {
            for (var frame = 0; frame < 53 * FramesASecond; frame++)
            {
                if (Vector3.Distance(hero.Position, goal) < 1)
                    goal = new Vector3(chance.NextSingle(), 0, chance.NextSingle()) * (Side * ChunkSize);
                // The product is taken first, so 8 / 30 is no integer division: each frame moves
                // the hero about 0.27, which cannot jump over a goal that counts as reached within
                // 1.
                hero.Position += (goal - hero.Position).Unit() * 8 / FramesASecond;
                Frames();
                // Doubles are wrong in any frame, but a missing cell may still be loading, so that
                // is checked once a second and given time.
                Assert.Distinct(Cells);
                if (frame % FramesASecond == 0)
                    Until(() => Around().All(Cells.Contains));
            }

            // Standing still lets the cells left behind expire. From the middle of chunk 14 a full
            // ring of 3 by 3 is in view, so 9 cells, each with one reference, must remain.
            Stand(25, 25, 7);
            Until(() => Cells.Count >= 9);
            Assert.Equal(Around().Order(), Cells.Order());
            Assert.Equal(9, Lent);
            counts.Add(SceneObject.LiveCount);
        }

        Assert.Equal(1, timesReady);
        // The counts were taken at the same spot after each minute, so they may differ by no more
        // than one object per chunk; steady growth would be a leak.
        Assert.InRange(counts[^1] - counts[0], 0, Side * Side);
        Assert.Empty(Problems);

        // Keys look like Chunk_8_LOD_0, so the second part is the chunk's number.
        static IEnumerable<int> Around() => Terrain.GetVisibleLodArray().Select(static key => int.Parse(key.Split('_')[1]));
    }

    [Fact]
    public void A_cell_takes_its_stored_place_and_light_and_outlasts_a_short_absence()
    {
        EnterIsland();
        Until(() => Cells.Count == 4);
        Frames();
        var cell = Terrain.SceneObject.Child("Chunk 1/LOD_0")!.GetInChildren<MeshRenderer>()!;
        Assert.Equal((new Vector3(1, 0, 0), 1), (cell.Transform.Position, cell.LightmapIndex));

        Stand(55, 55, 4);
        // Chunk 1 is out of view from both places: its cell is still there after 4 + 4 seconds and
        // gone after 2.5 more.
        Stand(35, 55, 4);
        Assert.True(cell.IsActive);
        Stand(35, 55, 2.5f);
        Assert.False(cell.IsActive);
    }

    [Fact]
    public void Cells_that_are_slow_are_asked_for_once_and_dropped_when_the_hero_has_gone_on()
    {
        EnterIsland();
        // With 0 allowed per frame no cell can be made, so requests stay open while the hero goes
        // to and fro.
        Resources.MaximalInstantiationPerFrame = 0;
        foreach (var x in (float[])[55, 45, 55, 45])
            Stand(x, 55, 1.1f);
        Stand(55, 5, 7);

        Resources.MaximalInstantiationPerFrame = 1;
        Until(() => Cells.Count >= 4);
        Frames(FramesASecond);

        // Only the chunks around (55, 5) may appear: 4 and 5 in the first row, 10 and 11 in the
        // second. A reference count above 4 would betray requests made twice or never dropped.
        Assert.Equal([4, 5, 10, 11], Cells.Order());
        Assert.Equal(4, Lent);
    }

    [Fact]
    public void A_level_that_is_left_gives_back_its_cells_and_takes_no_late_ones()
    {
        EnterIsland();
        Resources.MaximalInstantiationPerFrame = 0;
        Stand(55, 55, 1.1f);

        // Leaves while cells are still waiting to be made; once making is allowed again, none may
        // turn up.
        Scene.GetComponent<BrixSceneBigTerrainX>()!.OnLeave();
        Resources.MaximalInstantiationPerFrame = 1;
        Frames(FramesASecond);

        Assert.Equal((0, 0), (Lent, Cells.Count));
    }

    [Theory]
    [InlineData(-500)]
    [InlineData(5)]
    public void The_island_is_ready_once_also_where_no_cell_is_in_view(float x)
    {
        hero.Position = new Vector3(x, 0, 5);
        EnterIsland();
        // At x = -500 no chunk is in view, yet EnterIsland has already seen the level get ready.
        // The walk to (25, 25) brings cells, which must not report it a second time.
        Assert.Equal(x > 0 ? 1 : 0, Math.Min(1, Cells.Count));
        Stand(25, 25, 2);

        Assert.Equal(1, timesReady);
    }

    [Fact]
    public void Tiles_are_laid_in_their_rows_and_columns_with_their_lightmaps_and_grids()
    {
        EnterField(Tile(0, 0, "day.png"), Tile(4, 4, "dusk.png"), Tile(0, 1, "day.png"));

        var grounds = Scene.Terrain!.GetAllInChildren<MeshRenderer>();
        // Tiles are 30 wide, columns count along x and rows count down from z = 150: row 4, column
        // 4 lies at x = 4 * 30 = 120 and z = 150 - 4 * 30 = 30. The two tiles with day.png share
        // index 0.
        Assert.Equal(
            [(new Vector3(0, 0, 150), 0), (new Vector3(120, 0, 30), 1), (new Vector3(30, 0, 150), 0)],
            grounds.Select(static g => (g.Transform.Position, g.LightmapIndex)));
        Assert.Equal(["day.png", "dusk.png"], Lightmaps.Table.Select(static map => map!.Name));
        Assert.Null(SceneObject.Find("terrain/tile/my AStars"));
        // The points fall on the tiles at row 0, column 1 and at row 4, column 4; the third falls
        // on column 2, where no tile was laid.
        Assert.Equal((true, true, false), (IsWalkable(45, 140), IsWalkable(130, 10), IsWalkable(70, 140)));

        Scene.leaveScene();
        Assert.Equal((1, 0, 0, false), (timesReady, Lent, Lightmaps.Table.Count, Scene.IsDetourAStar()));
        Assert.Empty(Problems);
    }

    [Fact]
    public void What_is_missing_is_reported_and_the_level_gets_ready_without_it()
    {
        EnterField(Tile(0, 0, "night.png"), Tile(0, 1, "day.png", "gone"));

        Assert.Equal(["can not find asset: gone.bytes", "can not find asset: night.png", "can not find asset: gone"], Problems);
        Assert.Single(Scene.Terrain!.GetAllInChildren<MeshRenderer>());
        // The first tile lacks only its lightmap and keeps its grid; the second has no grid, so
        // its ground cannot be walked on.
        Assert.Equal((true, false), (IsWalkable(15, 140), IsWalkable(45, 140)));
    }

    private static byte[] Text(string text) => System.Text.Encoding.UTF8.GetBytes(text);

    private static bool IsWalkable(float x, float z) => Scene.IsPositionWalkable(null, new Vector3(x, 0, z));

    private static TileData Tile(int row, int column, string lightmap, string name = "tile") =>
        new() { assetName = name, aStarDataName = name + ".txt", litMapName = lightmap, row = row, col = column };

    private void EnterField(params TileData[] tiles)
    {
        // The tiles must be known before the load starts, since the scene itself holds none.
        Array.ForEach(tiles, Scene.AddTileData);
        Scene.LoadScene("field", withDetour: false, clearRes: true);
        Until(() => timesReady > 0 && Scene.IsDetourAStar());
    }

    private void EnterIsland()
    {
        Scene.LoadScene("island_pack", withDetour: false, clearRes: true);
        Until(() => Scene.Terrain);
        Frames(FramesASecond);
        // Even after a second the level must not be ready, because the terrain has no hero yet to
        // choose cells for.
        Assert.Equal(0, timesReady);
        Terrain.Hero = hero;
        Until(() => timesReady > 0);
    }

    private void Stand(float x, float z, float seconds)
    {
        hero.Position = new Vector3(x, 0, z);
        Frames((int)(seconds * FramesASecond));
    }
}
