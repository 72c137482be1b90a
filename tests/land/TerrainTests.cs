/*
 * Tests what a level shows around the hero: rings of terrain detail, shadows on figures, trodden
 * grass, daylight and height maps. Most terrain tests build a small grid with MakeTerrain, move
 * the hero with Walk and read the result through Shown, which turns the active children of each
 * chunk into one digit. The grass is a shared instance that building and destroying a terrain also
 * affects, so the order of those steps matters there.
 */
using System.Numerics;
using BrixEngine;
using BrixEngine.Implement;
using Stage;
using Tests.Stage;

namespace Tests.Land;

[Collection("stage")]
public sealed class TerrainTests : StageFixture
{
    /// <summary>
    /// One frame more than the 30 that Run counts to a second.
    /// </summary>
    private const int Columns = 5, Rows = 3, Second = 31;

    private readonly Transform hero;

    public TerrainTests() => hero = new SceneObject("hero").Transform;

    [Fact]
    public void The_rings_of_detail_follow_the_hero()
    {
        var terrain = MakeTerrain();
        Assert.Equal(("00000 00000 00000", -1), (Shown(terrain), terrain.GetCenterChunkID()));

        // The hero stands left of the terrain, and the nearest chunk, 0, is taken as the centre.
        // Its neighbours 1, 5 and 6 get the same detail.
        Walk(terrain, -5, 5);
        Assert.Equal(("33000 33000 00000", 0), (Shown(terrain), terrain.GetCenterChunkID()));

        terrain.mChunkLodArray = [ELod.LOD_2, ELod.LOD_1];
        terrain.mRealTime = true;
        Walk(terrain, 35, 15);
        // (35, 15) lies in column 3 of row 1, so the centre is chunk 1 * 5 + 3 = 8. It gets the
        // array's first level, the ring around it the second and the rest LOD_0. The list of keys
        // starts at the centre and runs from coarse to fine.
        Assert.Equal(("00111 00121 00111", 8), (Shown(terrain), terrain.GetCenterChunkID()));
        Assert.Equal(["Chunk_8_LOD_0", "Chunk_8_LOD_1", "Chunk_8_LOD_2", "Chunk_2_LOD_0", "Chunk_2_LOD_1", "Chunk_12_LOD_0"], terrain.GetVisibleLodArray()[..6]);

        terrain.mLodOnly = true;
        Walk(terrain, 95, 15);
        Walk(terrain, 5, 5);
        // Levels otherwise add up, so that LOD_2 shows with LOD_0 and LOD_1; mLodOnly leaves just
        // the chosen one.
        Assert.Equal(["LOD_2"], ActiveIn(terrain.Transform.Child(0)));
    }

    [Theory]
    [InlineData(ELodProj.KESTREL, TerrainXQualityLevel.Low, "11000 11000 00000")]
    [InlineData(ELodProj.KESTREL, TerrainXQualityLevel.Mid, "22000 22000 00000")]
    [InlineData(ELodProj.KESTREL, TerrainXQualityLevel.None, "33000 33000 00000")]
    [InlineData(ELodProj.NONE, TerrainXQualityLevel.Low, "33000 33000 00000")]
    [InlineData(ELodProj.ALDER, TerrainXQualityLevel.Low, "33333 33333 33333")]
    [InlineData(ELodProj.MARROW, TerrainXQualityLevel.Low, "33000 33000 00000")]
    public void Profile_and_quality_choose_the_rings(ELodProj profile, TerrainXQualityLevel quality, string shown)
    {
        var terrain = MakeTerrain();
        Walk(terrain, 5, 5);

        // No frame runs after this call, so the new rings have to be shown at once.
        terrain.SetQualityLevel(quality, profile);

        Assert.Equal(shown, Shown(terrain));
    }

    [Fact]
    public void A_terrain_with_too_few_chunks_says_so()
    {
        new SceneObject("TerrainX").Add<TerrainBehaviour>().Hero = hero;
        Frames(Second);

        // The complaint must come once, not again with each of the 31 frames.
        Assert.Equal(["TerrainX has 0 chunks, not 8 x 8"], Problems);
    }

    [Fact]
    public void A_figure_is_darker_over_a_shadow_surface_but_not_its_effects()
    {
        var terrain = MakeTerrain();
        Primitives.CreateSphere().Layer = LayerDef.Shadow_Light_Face;
        var body = Primitives.CreateSphere(hero.SceneObject).Get<Renderer>()!;
        var glow = Primitives.CreateSphere(hero.SceneObject).Get<Renderer>()!;
        glow.SceneObject.Layer = LayerDef.Effect;
        terrain.AddShadowSurfaceSceneObject(hero.SceneObject);

        Walk(terrain, 0, 0);
        // At the origin the hero is over the shadow sphere, 3 further on he no longer is. The glow
        // stays at 0 because of its layer.
        Assert.Equal((0.6f, 0), (body.SharedMaterial!.GetFloat("_ShadowSurfaceLight"), glow.SharedMaterial!.GetFloat("_ShadowSurfaceLight")));
        Walk(terrain, 3, 0);
        Assert.Equal(0, body.SharedMaterial!.GetFloat("_ShadowSurfaceLight"));
    }

    [Fact]
    public void Free_standing_things_show_the_detail_of_the_lights_quality()
    {
        var light = new SceneObject("camera").Add<LightFaceEffect>();
        light.SetLODQuality(TerrainXQualityLevel.Mid, ELodProj.NONE);
        var hut = MakeChunk(new SceneObject("things").Add<LODBehaviour>().SceneObject);
        // The door is not named after a level of detail, so no change of quality may hide it.
        _ = new SceneObject("door", hut);

        Frames();
        Assert.Equal(["LOD_0", "LOD_1", "LOD_2", "door"], ActiveIn(hut.Transform));
        light.SetLODQuality(TerrainXQualityLevel.Low, ELodProj.NONE);
        Assert.Equal(["LOD_0", "LOD_1", "door"], ActiveIn(hut.Transform));

        // A part of the level that comes later brings things of its own.
        var barn = MakeChunk(new SceneObject("more things").Add<LODBehaviour>().SceneObject);
        // The frame lets the barn's things become known before the quality changes; the hut has to
        // follow the same call.
        Frames();
        light.SetLODQuality(TerrainXQualityLevel.Mid, ELodProj.NONE);
        Assert.Equal(["LOD_0", "LOD_1", "LOD_2", "door"], ActiveIn(hut.Transform));
        Assert.Equal(["LOD_0", "LOD_1", "LOD_2"], ActiveIn(barn.Transform));
    }

    [Fact]
    public void Trodden_grass_lies_down_at_once_and_rises_within_the_wave_time()
    {
        var grass = GrassInteraction.Instance;
        var terrain = MakeTerrain();
        grass.ClearPlayer();
        // Making a terrain starts the grass as well, so this start has to come after it to put its
        // own values in force.
        grass.DoStart(100, 7, 0, waveTime: 8, length: 128, TerrainXQualityLevel.High);

        GrassInteraction.UpdatePos(110, 0, 20, 0, ETexMask.Grass);
        Run(0.15f);
        // 256 points over a length of 128 are 2 to the unit, counted from x = 100: the step at
        // (110, 20) lands on (10 * 2, 20 * 2) = (20, 40).
        Assert.Equal((true, true, 0), (Bend(20, 40) > 250, Bend(21, 40) > 250, Bend(21, 41)));
        Run(4);
        // About half of the 8 seconds has passed, so about half of 255 is left.
        Assert.InRange(Bend(20, 40), 122, 130);
        Run(4.1f);
        Assert.Equal(0, Bend(20, 40));

        terrain.SetQualityLevel(TerrainXQualityLevel.Mid, ELodProj.NONE);
        GrassInteraction.UpdatePos(110, 1, 20, 0, ETexMask.Grass);
        Run(0.1f);
        Shader.Globals.TryGet(ShaderProperty.Number("_GrassShader_ObstaclePos"), out Vector4 place);
        // At Mid there is no texture of traces; the shader gets only the place of the step.
        Assert.Equal((null, new Vector4(110, 1, 20, 0)), (grass.mTex, place));

        // The bend is kept in the fourth of each point's four bytes; -1 says that no texture was
        // set.
        int Bend(int x, int z) => Shader.Globals.TryGet(ShaderProperty.Number("_GrassShader_ObstacleTex"), out Texture? traces) ? traces!.Pixels![(z * 256 + x) * 4 + 3] : -1;

        void Run(float seconds)
        {
            for (var i = 0; i < seconds * 30; i++)
            {
                Frames();
                grass.DoUpdate();
            }
        }
    }

    [Fact]
    public void Steps_that_nobody_draws_do_not_pile_up_and_the_next_level_has_grass_again()
    {
        for (var i = 0; i < 10_000; i++)
            GrassInteraction.UpdateCircle(i, 0, 0, 1, ETexMask.Grass);
        // No frame draws the 10,000 steps, so the queue has to limit itself.
        Assert.InRange(GrassInteraction.QueuedCount, 1, 256);

        StageObject.Destroy(MakeTerrain().SceneObject);
        Assert.Null(GrassInteraction.Instance.mTex);
        MakeTerrain();
        Assert.True(GrassInteraction.Instance.mTex);
    }

    /// <summary>
    /// The clock counts in seconds, and 24 hours, 86,400 seconds, give the same light as half past
    /// midnight.
    /// </summary>
    [Theory]
    [InlineData(19.5f, 0.8f)]
    [InlineData(20.5f, 0.5f)]
    [InlineData(0.5f, 0.4f)]
    [InlineData(4.5f, 0.7f)]
    [InlineData(24, 0.4f)]
    public void The_light_of_the_day_goes_by_the_hour(float hour, float light)
    {
        var day = new SceneObject("day").Add<NatureWorld>();
        day.mCurTime = hour * 3600;
        Frames(2);

        Assert.Equal(light, day.Light, 0.001f);
        Assert.Equal(Scenes.Persistent, day.SceneObject.Scene);
    }

    /// <summary>
    /// The map starts at (10, 20) with 4 samples to a row. x = 11.4 rounds to column 1 and z = 21
    /// is row 1, so the sample is number 1 * 4 + 1 = 5 counted from 0, with height 6. Places before
    /// the start or past the last row give 0.
    /// </summary>
    [Theory]
    [InlineData(11.4f, 21, 6)]
    [InlineData(12.5f, 20, 3)]
    [InlineData(13.5f, 20, 5)]
    [InlineData(9, 20, 0)]
    [InlineData(10, 22, 0)]
    public void A_height_map_answers_with_its_nearest_sample(float x, float z, float height)
    {
        var map = new ClientHeightMap();
        map.ReadData("10,99,20\n\nanything\n4,2\n1,2,3,4,5,6,7,8\n");

        Assert.Equal(height, map.GetHeight(x, z));
        map.Clear();
        Assert.Equal(0, map.GetHeight(x, z));
    }

    [Fact]
    public void An_endless_terrain_knows_the_heros_map_and_has_none_to_give()
    {
        hero.Position = new Vector3(2500, 0, 1100);
        var (lonely, terrain) = (new InfiniteTerrain(), new InfiniteTerrain { mHero = hero });

        // The tuple is worked out from left to right, so the terrain without a hero complains
        // first.
        Assert.Equal((-1, 6, false, false), (lonely.GetHeightmapIndex(), terrain.GetHeightmapIndex(), lonely.Init(), terrain.Init()));
        Assert.Equal(["InfiniteTerrain not hero!", "InfiniteTerrain :: GenerateSubTerrain  heightmap is null !!!"], Problems);
    }

    private static SceneObject MakeChunk(SceneObject parent)
    {
        var chunk = new SceneObject("chunk", parent);
        foreach (var level in Enum.GetNames<ELod>())
            _ = new SceneObject(level, chunk);
        return chunk;
    }

    /// <summary>
    /// Keeps the order of the children, on which Shown relies: the last active child of a chunk is
    /// its finest level, and the last letter of its name the digit.
    /// </summary>
    private static List<string> ActiveIn(Transform parent) =>
        [.. Enumerable.Range(0, parent.ChildCount).Select(i => parent.Child(i).SceneObject).Where(static child => child.ActiveSelf).Select(static child => child.Name)];

    /// <summary>The finest detail of every chunk, row by row.</summary>
    private static string Shown(TerrainBehaviour terrain) =>
        string.Join(' ', Enumerable.Range(0, Columns * Rows).Select(id => ActiveIn(terrain.Transform.Child(id))[^1][^1]).Chunk(Columns).Select(static row => new string(row)));

    private TerrainBehaviour MakeTerrain()
    {
        var terrain = new SceneObject("TerrainX").Add<TerrainBehaviour>();
        (terrain.mWidth, terrain.mHorizontalChunkNum, terrain.mVerticalChunkNum) = (10 * Columns, Columns, Rows);
        for (var id = 0; id < Columns * Rows; id++)
            MakeChunk(terrain.SceneObject);
        // The chunks have to hang in the terrain before its first frame, because it counts them
        // and complains when there are too few.
        Frames();
        return terrain;
    }

    private void Walk(TerrainBehaviour terrain, float x, float z)
    {
        (terrain.Hero, hero.Position) = (hero, new Vector3(x, 0, z));
        Frames(Second);
    }
}
