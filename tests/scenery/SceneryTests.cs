/*
 * Checks what camera effects and scenery do as simulated time passes: what is hidden, darkened,
 * faded, moved or saved. Most tests build objects on the main camera or beside it, let time pass
 * with Run, Frame or Frames, and then compare the state; some sample the frames of a Run through a
 * callback. Many lengths stop just before and just after the moment at which something must
 * happen, so they have to be changed together. Screen.Size is static, so the tests that resize the
 * window put it back themselves.
 */
using System.Numerics;
using BrixEngine;
using BrixGame;
using Stage;
using Tests.Entities;

namespace Tests.Scenery;

/// <summary>
/// xUnit runs the tests of one collection one after another. They need that, because they share the
/// static Screen, Time and Camera.Main.
/// </summary>
[Collection("stage")]
public sealed class SceneryTests : WorldFixture
{
    private readonly SceneObject eye;

    /// <summary>
    /// The base constructor has run before this, so a main camera must exist by now; without one
    /// this line throws and the test fails before it begins.
    /// </summary>
    public SceneryTests() => eye = Camera.Main!.SceneObject;

    /// <summary>
    /// The first two runs enclose the limit of five seconds: nothing is off after 4.9 s, and both
    /// the covered block and the one behind the camera are off after 5.2 s.
    /// </summary>
    [Fact]
    public void What_is_behind_the_camera_or_a_wall_goes_off_after_five_seconds_and_comes_back_when_seen()
    {
        var roots = new SceneObject("LODROOTS");
        var (wall, hidden, behind) = (Block(roots, 5, size: 3), Block(roots, 12), Block(roots, -5));
        var culling = eye.Add<OcclusionCulling>();
        (culling.LODRoots, culling.layerMsk, culling.all) = (roots.Transform, -1, [wall.Transform, hidden.Transform, behind.Transform]);
        Run(4.9f);
        Assert.True(hidden.Enabled && behind.Enabled);
        Run(0.3f);
        Assert.Equal((true, false, false), (wall.Enabled, hidden.Enabled, behind.Enabled));

        // Only going off takes five seconds. What comes into view is back within 0.2 s, while the
        // hidden block stays off.
        eye.Transform.Euler = new Vector3(0, 180, 0);
        Run(0.2f);
        Assert.Equal((false, true), (hidden.Enabled, behind.Enabled));
        // No frame passes before the assert: the culling has to give back what it turned off at
        // the moment it is disabled.
        culling.Enabled = false;
        Assert.True(hidden.Enabled);

        // The eye still looks backwards, so the block behind stays on, and the hidden one has to
        // wait its five seconds anew.
        culling.Enabled = true;
        Run(5.2f);
        Assert.Equal((false, true), (hidden.Enabled, behind.Enabled));
    }

    /// <summary>
    /// One frame passes at the old size before the window grows. Culling that went on using the
    /// view of that first frame could lose the block at the side.
    /// </summary>
    [Fact]
    public void What_a_wider_window_shows_at_its_sides_stays_on()
    {
        var (roots, before) = (new SceneObject("LODROOTS"), Screen.Size);
        var aside = Block(roots, 10);
        aside.Transform.Position += new Vector3(8, 0, 0);
        var culling = eye.Add<OcclusionCulling>();
        (culling.LODRoots, culling.layerMsk, culling.all) = (roots.Transform, -1, [aside.Transform]);
        Frame();
        Screen.Resize(1280, 720);
        Run(5.2f);
        // Put back before the assert, so that a failure does not leave the changed size behind.
        Screen.Resize((int)before.X, (int)before.Y);
        Assert.True(aside.Enabled);
    }

    /// <summary>
    /// A mask of -1 has the bit of every layer set, so the mask does not leave the wall out. It is
    /// the layer SeenThrough that must keep it from covering the block beyond.
    /// </summary>
    [Fact]
    public void What_is_seen_through_a_transparent_wall_stays_on_and_so_does_the_wall()
    {
        var roots = new SceneObject("LODROOTS");
        var (wall, beyond) = (Block(roots, 5, size: 3), Block(roots, 12, size: 3));
        wall.SceneObject.Layer = LayerDef.SeenThrough;
        var culling = eye.Add<OcclusionCulling>();
        (culling.LODRoots, culling.layerMsk, culling.all) = (roots.Transform, -1, [wall.Transform, beyond.Transform]);
        Run(5.2f);
        Assert.True(wall.Enabled && beyond.Enabled);
    }

    /// <summary>
    /// The second darkening starts at 1 s, and the later end counts for both blocks. With 5 and 2
    /// the ends are 5 and 1 + 2 = 3, so both stay dark until 5; with 2 and 10 they are 2 and 11, so
    /// both wait for 11.
    /// </summary>
    [Theory]
    [InlineData(5, 2, 5)]
    [InlineData(2, 10, 11)]
    public void Darkenings_that_overlap_end_together_with_the_later_one(float first, float second, float end)
    {
        eye.Add<LightFaceEffect>();
        var (dark, a, b, ends) = (eye.Add<EffectBlackScene>(), Block(null, 1), Block(null, 2), 0);
        dark.OnBlackScreenFinished = () => ends++;
        dark.SceneBlack(first, [a.SceneObject]);
        Run(1);
        dark.SceneBlack(second, [b.SceneObject]);
        // No Pause came before this Resume, and it must not move the end.
        dark.Resume();
        // One second is already over, so this stops 0.1 s before the end and the next run 0.1 s
        // after it. The callback must come once for the two darkenings together.
        Run(end - 1.1f);
        Assert.Equal((2.5f, 2.5f, 0), (a.Material!.GetFloat("lightTest"), b.Material!.GetFloat("lightTest"), ends));
        Run(0.2f);
        Assert.Equal((1, 1, 1), (a.Material.GetFloat("lightTest"), b.Material.GetFloat("lightTest"), ends));
    }

    [Fact]
    public void Things_are_light_again_when_what_darkens_them_goes_off_and_stay_so()
    {
        eye.Add<LightFaceEffect>();
        var (stagehand, crate) = (new SceneObject("stagehand").Add<EffectBlackScene>(), Block(null, 1));
        // Both rounds use the same stagehand and crate, so the second one also shows that a
        // darkening cut short does not hinder the next.
        foreach (var isPaused in (bool[])[false, true])
        {
            stagehand.SceneBlack(5, [crate.SceneObject]);
            Run(0.1f);
            Assert.Equal(2.5f, crate.Material!.GetFloat("lightTest"));
            if (isPaused)
                stagehand.Pause();

            // About 4.9 of the 5 seconds are left here. Going inactive must restore the light at
            // once, and neither waking up nor Resume may take up the rest.
            stagehand.SceneObject.SetActive(false);
            Assert.Equal(1, crate.Material.GetFloat("lightTest"));
            stagehand.SceneObject.SetActive(true);
            stagehand.Resume();
            Run(0.1f);
            Assert.Equal(1, crate.Material.GetFloat("lightTest"));
        }
    }

    [Fact]
    public void A_figure_that_is_darkened_while_it_fades_goes_on_fading_and_comes_back()
    {
        eye.Add<LightFaceEffect>();
        var figure = Actor().SceneObject!;
        var (fade, skin) = (figure.Add<CereatRoleFadeInOut>(), figure.GetInChildren<SkinnedMeshRenderer>()!);
        // Kept from before the fade, to tell at the end whether the skin wears the very same
        // material again and not a copy.
        var own = skin.SharedMaterial;
        fade.FadeOut();
        Run(0.3f);
        eye.Add<EffectBlackScene>().SceneBlack(5, [figure]);
        Run(1);
        // Read from whatever material the skin wears now: if the darkening had put on one that the
        // fade does not drive, its alpha would not have come down to zero.
        Assert.InRange(skin.SharedMaterial!.GetFloat("_Alpha"), -0.1f, 0);

        fade.FadeIn();
        Assert.Same(own, skin.SharedMaterial);
    }

    [Fact]
    public void A_wall_is_solid_again_when_nobody_looks_through_it_any_more()
    {
        var (roots, hero) = (new SceneObject("LODROOTS"), new SceneObject("hero").Transform);
        hero.Position = new Vector3(0, 0, 10);
        var rig = eye.Add<CameraControl>();
        rig.SetTarget(hero);
        rig.ResetFollowParam(rig.radius, rig.Y, rig.angle);
        // The rig needs time to bring the camera to its place, since the wall is then set 2 units
        // in front of wherever the eye has ended up.
        Run(1);
        var wall = Block(roots, 0);
        wall.Transform.Position = eye.Transform.Position + eye.Transform.Forward * 2;
        wall.SceneObject.Layer = LayerDef.COLLIDER;
        var (solid, glass) = (wall.SharedMaterial!.Shader, Shader.Find(TransparentObject.ShaderName)!);
        // The two shader lists belong together by position: a wall with the solid shader gets the
        // glass one.
        var look = eye.Add<OcclusionTransparent>();
        (look.LODRoots, look.mNormalShaders, look.mTransparentShaders) = (roots.Transform, [solid], [glass]);
        Run(0.1f);
        // The second round proves that disabling gives back both shader and layer completely
        // enough for the wall to be found and changed again.
        for (var round = 0; round < 2; round++)
        {
            Assert.Equal((glass, LayerDef.SeenThrough), (wall.SharedMaterial!.Shader, wall.SceneObject.Layer));
            look.Enabled = false;
            Assert.Equal((solid, LayerDef.COLLIDER), (wall.SharedMaterial!.Shader, wall.SceneObject.Layer));
            look.Enabled = true;
            Run(0.1f);
        }
    }

    /// <summary>
    /// The area is 2 wide around the origin, so its edge lies at x = 1: 0.9 is inside, and 1 itself
    /// counts as outside. The hero's height of 50 makes no difference.
    /// </summary>
    [Fact]
    public void A_roof_fades_out_over_the_hero_and_in_behind_him()
    {
        var (roof, hero) = (Block(null, 0), new SceneObject("hero").Transform);
        var (area, solid) = (roof.SceneObject.Add<TransparentAreaX2>(), roof.SharedMaterial);
        area.size = new Vector3(2);
        Frame();
        var factors = new List<float>();
        foreach (var x in (float[])[0.9f, 1])
        {
            hero.Position = new Vector3(x, 50, 0);
            Run(0.2f, () =>
            {
                area.UpdateTransparent(hero);
                // While the roof wears its solid material there is no fade to read, so that counts
                // as 1.
                factors.Add(roof.SharedMaterial == solid ? 1 : roof.SharedMaterial!.GetFloat("_transFactor"));
            });
        }

        // Twelve samples, six for each place. The factor moves by a third a frame, so times 3 it
        // reads 3, 2, 1, 0 on the way out and 0, 1, 2, 3 on the way back.
        Assert.Equal([3, 2, 1, 0, 0, 0, 0, 1, 2, 3, 3, 3], factors.Select(static factor => (int)MathF.Round(factor * 3)));
        Assert.Same(solid, roof.SharedMaterial);
    }

    /// <summary>
    /// At 4 frames a second one step lasts a quarter of a second, enough to overshoot the ground.
    /// The landing must still be exact.
    /// </summary>
    [Theory]
    [InlineData(30)]
    [InlineData(4)]
    public void A_scared_hen_lands_where_she_stood(int framesASecond)
    {
        Time.TargetFrameRate = framesASecond;
        var hero = new SceneObject("hero").Transform;
        eye.Add<CameraControl>().SetTarget(hero);
        var hen = Template.Parse("""
            {
              "position": [1, 0, 0], "SceneThingAnimal": { "StandAnimation": "a", "StartScareAnimation": "a", "ScareAnimation": "a" },
              "children": [{ "name": "a", "ClipPlayer": true }]
            }
            """, "hen").Create().Get<SceneThingAnimal>()!;
        for (var flight = 0; flight < 10; flight++)
        {
            hero.Position = Vector3.Zero;
            // The time aloft grows from 2 to 4.25 s over the ten flights, so that she is called
            // down from different points of her flight.
            Run(2 + flight / 4f);
            Assert.True(hen.Transform.Position.Y > 1);
            hero.Position = new Vector3(10, 0, 0);
            Run(8);
            Assert.Equal((SceneThingAnimal.AnimalStates.Idle, Vector3.UnitX), (hen.state, hen.Transform.Position));
        }
    }

    /// <summary>
    /// The angle is set in radians and read in degrees: π/2 becomes 90 for the hero who goes
    /// towards -Z. The other way has no angle set here and gives 0.
    /// </summary>
    [Theory]
    [InlineData(1, 0)]
    [InlineData(-1, 90)]
    public void A_trigger_holds_the_camera_at_the_angle_for_the_way_the_hero_goes(int heading, float degrees)
    {
        var hero = new SceneObject("hero").Add<SphereCollider>().Transform;
        (hero.Position, hero.Forward) = (new Vector3(9, 0, 0), Vector3.UnitZ * heading);
        var rig = eye.Add<CameraControl>();
        rig.SetTarget(hero);
        eye.Add<SkyboxFollow>();
        var (follower, gate) = (rig.FollowTarget, new SceneObject("gate").Add<CameraTransitionTrigger>());
        gate.SceneObject.Add<BoxCollider>().IsTrigger = true;
        (gate.vertAngle, gate.horiAngle1) = (20, MathF.PI / 2);
        Run(0.2f);
        Assert.True(follower.mEnableFollow);

        hero.Position = Vector3.Zero;
        Run(0.1f);
        Assert.Equal((false, 20, degrees), (follower.mEnableFollow, follower.TargetVertDegree, MathF.Round(follower.TargetHoriDegree)));
        hero.Position = new Vector3(9, 0, 0);
        Run(0.1f);
        Assert.True(follower.mEnableFollow);
    }

    [Fact]
    public void Beams_turn_their_backs_to_a_camera_that_turns()
    {
        var holder = new SceneObject("beams").Add<LightLineControl>();
        var beam = new SceneObject("beam", holder.SceneObject).Transform;
        Frame();
        eye.Transform.Euler = new Vector3(30, 70, 0);
        Frame();
        // The camera's pitch of 30 degrees is dropped: beams follow its forward direction
        // flattened to the ground. They turn themselves, while their holder stays as it was.
        Near(eye.Transform.Forward.Flat().Unit(), beam.Forward);
        Assert.Equal(Quaternion.Identity, holder.Transform.Rotation);
    }

    [Fact]
    public void Particles_are_frozen_scaled_and_ordered()
    {
        var root = Template.Parse("""
            { "children": [
              { "name": "frozen", "ParticlePause": { "time": 2 }, "children": [{ "ParticleSystem": { "StartDelay": 0.5, "StartLife": 9 } }] },
              { "name": "scaled", "ScaleParticle": { "RenderQueue": 7 }, "ParticleSystem": { "StartSize": 0.5 } },
              { "name": "ordered", "SetMeshOrder": { "SetOrderValue": 4 }, "children": [{ "active": false, "MeshRenderer": true }] }
            ] }
            """, "effects").Create();
        Run(1);
        var (frozen, scaled) = (root.Child("frozen")!.GetInChildren<ParticleSystem>()!, root.Child("scaled")!.Get<ParticleSystem>()!);
        Assert.True(frozen.IsPaused);
        // Only one second has been played, yet the clock reads 2: the system is taken forward to
        // its pause time, not left to reach it.
        Assert.Equal(2, frozen.Time, 0.01f);
        Assert.Equal((1.5f, 7), (scaled.StartSize, scaled.SortingOrder));
        scaled.Get<ScaleParticle>()!.Enabled = false;
        Assert.Equal(0.5f, scaled.StartSize);
        Assert.Equal(4, root.GetInChildren<MeshRenderer>(includeInactive: true)!.SortingOrder);
        // The order has reached an inactive child too, and the component is gone once it has done
        // its work.
        Assert.Null(root.GetInChildren<SetMeshOrder>());
    }

    /// <summary>
    /// Flames live for 9 s, so none dies within the first second and the count shows all that were
    /// emitted: about ten, if the resting smoke has not held them up.
    /// </summary>
    [Fact]
    public void A_scaled_effect_of_which_a_part_rests_goes_on_and_the_part_joins_in_its_size()
    {
        var root = Template.Parse("""
            { "ScaleParticle": { "RenderQueue": 7 }, "children": [
              { "name": "flames", "ParticleSystem": { "StartLife": 9 } }, { "name": "smoke", "active": false, "ParticleSystem": { "StartSize": 0.5 } }
            ] }
            """, "fire").Create();
        Run(1);
        Assert.InRange(root.Child("flames")!.Get<ParticleSystem>()!.ParticleCount, 8, 11);

        var smoke = root.Child("smoke")!.Get<ParticleSystem>()!;
        smoke.SceneObject.SetActive(true);
        Run(0.5f);
        Assert.Equal((1.5f, 7, true), (smoke.StartSize, smoke.SortingOrder, smoke.ParticleCount > 0));
    }

    [Fact]
    public void A_bobbing_thing_turns_at_its_radius_on_either_side()
    {
        var buoy = new SceneObject("buoy").Add<BuildingUpDown>();
        (buoy.Transform.Position, buoy.axis, buoy.speed) = (new Vector3(0, 5, 0), new Vector3(0, 3, 0), 7);
        var heights = new List<float>();
        Run(2, () => heights.Add(buoy.Transform.Position.Y));
        // The ends are exact, 2 either side of the starting height of 5, so a step that would go
        // too far is cut off at the radius.
        Assert.Equal((3, 7), (heights.Min(), heights.Max()));
        Assert.True(heights.IndexOf(7) < heights.IndexOf(3));
    }

    /// <summary>
    /// Without a request the forcer only notes the queue in use. After it, the other block must
    /// keep its queue, which fails if the change is written to a material that both share.
    /// </summary>
    [Fact]
    public void Queues_are_forced_on_request_and_on_the_things_own_materials()
    {
        var (glass, other) = (Block(null, 1), Block(null, 2));
        var (forcer, usual) = (glass.SceneObject.Add<ModifyRenderQueue>(), other.SharedMaterial!.Queue);
        forcer.renderqueue = [3100];
        Run(0.1f);
        Assert.Equal([usual], forcer.matQueue);
        forcer.change = true;
        Frame();
        Assert.Equal((3100, 3100, usual), (forcer.matQueue[0], glass.SharedMaterial!.Queue, other.SharedMaterial.Queue));
    }

    /// <summary>
    /// Large screens shrink to two thirds: 1080 becomes 720, and 1600 becomes 1066.67, cut to 1066.
    /// A screen of 1280 by 1024 is left alone.
    /// </summary>
    [Theory]
    [InlineData(1920, 1080, 1280, 720)]
    [InlineData(1600, 1200, 1066, 800)]
    [InlineData(1280, 1024, 1280, 1024)]
    public void The_quality_panel_caps_a_large_screen(int width, int height, int cappedWidth, int cappedHeight)
    {
        var before = Screen.Size;
        Screen.Resize(width, height);
        eye.Add<QualitySetting>();
        Frame();
        var capped = Screen.Size;
        Screen.Resize((int)before.X, (int)before.Y);
        Assert.Equal(new Vector2(cappedWidth, cappedHeight), capped);
    }

    [Fact]
    public void A_thing_of_one_piece_breaks_into_eighths_that_lose_no_triangle()
    {
        var pieces = MeshBreaker.Break(Primitives.Sphere, Matrix4x4.CreateTranslation(5, 0, 0)).ToList();
        Assert.Equal(8, pieces.Count);
        // Pieces share no vertices between triangles, so each index of the sphere must turn up as
        // one vertex.
        Assert.Equal(Primitives.Sphere.Indices.Length, pieces.Sum(static piece => piece.Piece.Vertices.Length));
        Near(new Vector3(5, 0, 0), pieces.Aggregate(Vector3.Zero, static (sum, piece) => sum + piece.Place) / 8, 0.05f);
    }

    [Fact]
    public void A_cell_of_terrain_returns_to_its_saved_place_and_its_saved_lightmap()
    {
        var cell = new SceneObject("cell");
        var (renderer, light, pose) = (cell.Add<MeshRenderer>(), cell.Add<MeshLightmapSetting>(), cell.Add<BigTerrainXSetting>());
        (cell.Transform.Position, renderer.LightmapIndex, renderer.LightmapScaleOffset) = (new Vector3(1, 2, 3), 2, new Vector4(0.5f));
        light.SaveSettings();
        pose.save = true;
        // The pose is saved on request during a frame, so frames must pass before the position is
        // cleared below.
        Frames(2);

        (cell.Transform.Position, renderer.LightmapScaleOffset) = (Vector3.Zero, Vector4.Zero);
        // The offset is added to the saved index: 2 + 10 = 12.
        light.LoadSettings(indexOffset: 10);
        pose.load = true;
        Frames(2);

        Assert.Equal((new Vector3(1, 2, 3), 12, new Vector4(0.5f)), (cell.Transform.Position, renderer.LightmapIndex, renderer.LightmapScaleOffset));
    }

    /// <summary>
    /// With plain "true" the name comes from the template, and a name in the configuration wins
    /// over it.
    /// </summary>
    [Theory]
    [InlineData("true", "barn")]
    [InlineData("""{ "TemplateName": "shed" }""", "shed")]
    public void An_object_remembers_its_template_whatever_it_is_called_later(string config, string name)
    {
        var barn = Template.Parse($$"""{ "TemplateConfig": {{config}} }""", "barn").Create();

        barn.Name = "mine";

        Assert.Equal(name, barn.Get<TemplateConfig>()!.TemplateName);
    }

    /// <summary>
    /// Blocks stand on the z axis, so that a nearer one can cover those beyond it.
    /// </summary>
    private static MeshRenderer Block(SceneObject? parent, float z, float size = 1)
    {
        var block = new SceneObject("block", parent).Add<MeshRenderer>();
        (block.Mesh, block.Transform.Position, block.Transform.LocalScale) = (Primitives.Cube, new Vector3(0, 0, z), new Vector3(size));
        block.SceneObject.Add<BoxCollider>();
        return block;
    }
}
