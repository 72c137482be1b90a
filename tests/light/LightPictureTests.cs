/*
 * Draws small scenes with the real shaders and compares the colours of single places in the
 * picture. A test usually measures a place with Look, changes one thing and measures it again, so
 * most expectations are ratios or differences and not fixed colours. Look lets three frames pass
 * first, because the light face needs them to catch up. Places that should stay the same are
 * measured too, which shows that an effect keeps within its bounds.
 */
using System.Numerics;
using BrixEngine;
using Stage;
using Tests.Stage;

namespace Tests.LightFace;

/// <summary>A grey hero on bare ground, drawn with the shaders of the levels. The sun shines from the west.</summary>
[Collection("stage")]
public sealed class LightPictureTests : PictureFixture
{
    /// <summary>
    /// The body is a unit cube standing on the ground, so head is the middle of its top, and east
    /// and west lie 0.6 beyond its sides: one in the shadow, one in the sun.
    /// </summary>
    private static readonly Vector3 head = new(0, 1, 0), east = new(1.1f, 0, 0), west = new(-1.1f, 0, 0), afar = new(0, 0, 9);

    private readonly LitScene scene;
    private readonly MeshRenderer land, body;

    /// <summary>
    /// Glow and fog start switched off, so that they do not blur what the other tests measure. The
    /// tests about them turn them on again.
    /// </summary>
    public LightPictureTests()
    {
        scene = new LitScene();
        land = Lay(scene.Show(Primitives.Quad, "level-ground", default, 60));
        var ground = land.SharedMaterial!;
        ground.Set("_Earth", new Color(0.4f, 0.4f, 0.4f));
        ground.MainTexture = Texture.White;
        body = scene.Show(Primitives.Cube, "role", new Vector3(0, 0.5f, 0), parent: scene.Hero.SceneObject);
        (body.SceneObject.Layer, body.SharedMaterial!.Color) = (LayerDef.Player, new Color(0.4f, 0.4f, 0.4f));
        (Face.glow, Face.fogIntensity) = (false, 0);
    }

    private LightFaceEffect Face => scene.Face;

    public override void Dispose()
    {
        scene.Dispose();
        base.Dispose();
    }

    [Theory]
    [InlineData(TerrainXQualityLevel.High)]
    [InlineData(TerrainXQualityLevel.Mid)]
    public void The_shadow_lies_at_the_heros_feet_away_from_the_sun_and_nowhere_else(TerrainXQualityLevel quality)
    {
        Face.mRenderQuality = quality;
        // Away from the origin, so that a shadow which does not follow the hero would be missed at
        // his feet.
        var place = scene.Hero.Position = new Vector3(1.5f, 0, -2);
        var sunny = Look(place + west);
        Assert.True(Look(place + east).X < sunny.X * 0.7f);
        // Twice as far out, to the side and well behind him, the ground must be as bright as in
        // the sun, within 2 of 255.
        foreach (var away in new[] { east * 2, east + Vector3.UnitZ, new Vector3(0, 0, 10.2f), new Vector3(0, 0, 12) })
            Assert.Equal(sunny.X, Look(place + away).X, 2.0);

        Assert.Empty(Problems);
    }

    [Fact]
    public void The_hero_keeps_a_shadow_within_a_painted_one()
    {
        var sunny = Look(west);
        // The index is taken before the texture is added, while the count is still the place it
        // will get.
        land.LightmapIndex = Lightmaps.Table.Count;
        Lightmaps.Table.Add(new Texture(1, 1, [140, 165, 195, 255]));

        Assert.True(Look(west).X < sunny.X * 0.7f);
        // East has both shadows and must be clearly darker than the painted one alone, which
        // covers the west as well.
        Assert.True(Look(east).X < Look(west).X * 0.8f);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(20)]
    public void The_flat_shadow_shows_on_rising_ground_and_not_on_its_figure(float degrees)
    {
        Face.mRenderQuality = TerrainXQualityLevel.Low;
        var tilt = Rotations.About(Vector3.UnitZ, degrees);
        // The tilt stands on the left, so it turns the ground after it has been laid flat. The
        // place to look at is turned likewise and stays on the surface.
        land.Transform.Rotation = tilt * land.Transform.Rotation;
        var figure = scene.Show(Primitives.Cube, "role", default, 2);
        body.Enabled = false;
        var beside = Vector3.Transform(new Vector3(1.5f, 0, 0), tilt);
        // Measured before the figure gets its shadow. The figure is 2 high around the origin, so
        // its top is at head, where the body's was.
        var (sunny, top) = (Look(beside), Look(head));

        // The second material draws the same mesh once more, as the flat shadow. It should dim the
        // ground by 10 to 35 percent and leave the figure's own top untouched.
        figure.SharedMaterials = [figure.SharedMaterial!, new Material(Shader.Find("sf/planar-shadow")!)];
        Assert.InRange(Look(beside).X / sunny.X, 0.65f, 0.9f);
        Assert.Equal(top, Look(head));
    }

    /// <summary>
    /// The limit lies between the two: an alpha of 100 out of 255 counts as a hole, 150 as solid.
    /// </summary>
    [Theory]
    [InlineData(100, false)]
    [InlineData(150, true)]
    public void The_shadow_for_textures_with_holes_falls_only_from_what_is_solid(byte alpha, bool falls)
    {
        body.SharedMaterial!.MainTexture = new Texture(1, 1, [255, 255, 255, alpha]);
        var shadows = SceneObject.Find("[Shadow_Camera]")!.Get<Camera>()!;
        // Put in place right before the shadow camera draws, so it holds in each of its pictures.
        shadows.BeforeRender += camera => camera.Replacement = new Replacement(Face.ConstInst.ShadowAlphaShader!);

        Assert.Equal(falls, Look(east).X < Look(west).X * 0.7f);
        Assert.Empty(Problems);
    }

    [Fact]
    public void A_light_shape_tints_ground_and_hero_where_it_lies()
    {
        var (ground, hero, beyond) = (Look(west), Look(head), Look(afar));
        // The shape is 8 wide and reaches 4 to each side: ground and hero lie within it, afar at 9
        // does not. Its colour is pure red, so green and blue must not gain anything.
        var shape = Lay(scene.Show(Primitives.Quad, "lamp-pool", default, 8));
        (shape.SceneObject.Layer, shape.SharedMaterial!.Color) = (LayerDef.LIGHT_FACE, new Color(0.3f, 0, 0));
        shape.SharedMaterial.Set("_ByDay", 1);

        Assert.All([Look(west) - ground, Look(head) - hero], static gain => Assert.True(gain is { X: > 30, Y: 0, Z: 0 }, $"{gain}"));
        Assert.Equal(beyond, Look(afar));
    }

    [Fact]
    public void By_night_the_probe_lights_the_hero_and_her_surroundings()
    {
        var day = Look(afar);
        (Face.nightColor, Face.curLight, Face.probeSize) = (new Color(0.1f, 0.1f, 0.1f), 0, Vector2.Zero);
        // Measured by night with a probe of no size first, so that the gain below comes from the
        // probe and not from the change of day.
        var (ground, hero, beyond) = (Look(west), Look(head), Look(afar));
        Face.probeSize = new Vector2(0.2f, 0.6f);

        Assert.True(beyond.X < day.X / 3);
        Assert.True(Look(west).X > ground.X + 30 && Look(head).X > hero.X + 30);
        Assert.Equal(beyond, Look(afar));
    }

    [Fact]
    public void Fog_hides_what_lies_below_its_height()
    {
        var hill = new Vector3(2, 3.5f, 2);
        scene.Show(Primitives.Cube, "level-thing", hill - Vector3.UnitY / 2);
        var clear = Look(hill);
        (Face.fogColor, Face.fogIntensity, Face.fogStart, Face.fogEnd, Face.fogHeight) = (new Color(0, 0, 1), 1, -40, -30, 2);
        // Start and end lie behind the eye, so everything is far enough away for full fog and only
        // the height decides. The ground is below 2 and turns blue; the hilltop at 3.5 keeps its
        // colour until the height is raised to 10.
        Assert.True(Look(afar) is { X: < 60, Z: > 220 } && Look(hill).X > clear.X * 0.7f);
        Face.fogHeight = 10;
        Assert.Equal(new Vector3(0, 0, 255), Look(hill));
    }

    [Fact]
    public void The_glow_spreads_from_bright_things_only()
    {
        var (bright, dull) = (new Vector3(-2, 0, 4), new Vector3(2, 0, 4));
        scene.Show(Primitives.Cube, "level-thing", bright);
        scene.Show(Primitives.Cube, "level-thing", dull).SharedMaterial!.Color = new Color(0.65f, 0.65f, 0.65f);
        // This is 0.22 beyond the side of a cube, on the ground between the two. The dull one, at
        // 0.65, stays below the threshold of 0.8 and must not spread any light.
        var beside = new Vector3(0.72f, 0, 0);
        var (nearBright, nearDull) = (Look(bright + beside), Look(dull - beside));
        (Face.glow, Face.threshhold, Face.intensity) = (true, 0.8f, 1);

        Assert.True(Look(bright + beside).X > nearBright.X + 10);
        Assert.Equal(nearDull, Look(dull - beside));
    }

    [Fact]
    public void A_roof_is_seen_through_while_the_hero_is_under_it()
    {
        var roof = scene.Show(Primitives.Cube, "level-thing", new Vector3(0, 3, -1), 2);
        roof.SharedMaterial!.Color = Color.Black;
        var area = roof.SceneObject.Add<TransparentArea>();
        (area.offset, area.size) = (Vector3.UnitZ, new Vector3(1, 0, 1));
        // The black roof hides the hero from the eye, so the picture is black there.
        Assert.Equal(default, Look(head));

        area.UpdateTransparent(scene.Hero);
        var through = Look(head);
        // Something brighter could also be the ground or a paler roof. Only if the hero's own new
        // colour comes through is it really he who is seen.
        body.SharedMaterial!.Color = new Color(0.8f, 0.4f, 0.4f);
        Assert.True(Look(head).X > through.X + 30);

        // The area is 1 wide around the hero's first place, so x = 0.5 is its edge, and the edge
        // is already outside. Height does not count: the size has none, and he stands well below
        // the roof.
        scene.Hero.Position = new Vector3(0.5f, 0, 0);
        area.UpdateTransparent(scene.Hero);
        Assert.Equal(default, Look(head));
    }

    [Theory]
    [InlineData("mood")]
    [InlineData("coloured light")]
    [InlineData("shafts")]
    public void An_area_brightens_the_picture_while_the_hero_is_in_it(string kind)
    {
        var (inside, outside) = (Vector3.Zero, new Vector3(0, 0, 6));
        var place = new SceneObject(kind);
        var lit = scene.Hero.SceneObject.Add<LightAreaObject>();
        if (kind == "mood")
        {
            var mood = place.Add<EnvironmentArea>();
            (mood.lightScale, mood.roleLightAdjust, mood.fogIntensity) = (1.5f, 0, 0);
        }
        else if (kind == "coloured light")
        {
            place.Add<LightArea>().mRadius = 1;
        }
        else
        {
            // The sun now shines towards the eye, where the shafts are brightest. They start at 0,
            // so any light from them is the area's doing.
            scene.Sun.Transform.Forward = new Vector3(0, -1, -1);
            scene.Show(Primitives.Quad, "sun-shafts", default, 8).SceneObject.Add<SunShine>().bloomScale = 0;
            place.Add<SunShineArea>().target = scene.Hero;
        }

        var plain = BrightnessAt(outside);
        // The mean of the whole picture changes little, so a gain of 0.2 percent is enough.
        // Outside again, it must be exactly as before.
        Assert.True(BrightnessAt(inside) > plain * 1.002);
        Assert.Equal(plain, BrightnessAt(outside));

        double BrightnessAt(Vector3 spot)
        {
            scene.Hero.Position = spot;
            place.Get<LightArea>()?.IsInArea(lit);
            // The body stays, so that nothing but the area makes a difference.
            body.Transform.Position = head / 2;
            (Face.pointLightPos, Face.specLightPos, Face.lightEffectEnable) = (head * 4 - spot, head * 4 - spot, false);
            Rendering.IsWatched = false;
            // The area gets 45 frames to come or go before the picture is read. The lamps follow
            // the hero, so his spot was subtracted from their offsets: at (0, 0, 6) the offset (0,
            // 4, -6) keeps them at (0, 4, 0).
            Frames(45);
            Rendering.IsWatched = true;
            // Every fourth value is the alpha, which says nothing about brightness and is left
            // out.
            return Rendering.Read(Rendering.Screen!).Where(static (_, index) => index % 4 != 3).Average(static value => value);
        }
    }

    /// <summary>
    /// The two numbers are the signs of the change in red: 1 brighter, -1 darker, and 0 exactly as
    /// before. Values meant for the hero alone must leave the ground at 0.
    /// </summary>
    [Theory]
    [InlineData("lightFaceScale", -1, -1)]
    [InlineData("light", -1, -1)]
    [InlineData("clearColor", 1, 1)]
    [InlineData("roleLightAdjust", 1, 0)]
    [InlineData("pointLightPos", -1, 0)]
    [InlineData("specLightPos", -1, 0)]
    [InlineData("_LColor", 1, 0)]
    [InlineData("_ShadowSurfaceLight", -1, 0)]
    [InlineData("_Alpha", 1, 0)]
    [InlineData("lightTest", -1, 0)]
    public void Every_value_brightens_or_darkens_what_it_is_meant_for(string value, int onHero, int onGround)
    {
        var (hero, ground) = (Look(head), Look(west));
        var skin = body.SharedMaterial!;
        // Only the entry named by the row is run, so one value changes at a time. A new row needs
        // an entry here, or the lookup throws.
        Dictionary<string, Action> changes = new()
        {
            ["lightFaceScale"] = () => Face.lightFaceScale = 0.5f,
            ["light"] = static () => Shader.Globals.Set(ShaderProperty.Number("light"), 0.5f),
            ["clearColor"] = () => Face.clearColor = new Color(0.6f, 0.5f, 0.5f),
            ["roleLightAdjust"] = () => Face.roleLightAdjust = 0.5f,
            ["pointLightPos"] = () => Face.pointLightPos = -Vector3.UnitY,
            ["specLightPos"] = () => Face.specLightPos = -Vector3.UnitY,
            ["_LColor"] = () => skin.Set(value, new Color(0.5f, 0, 0)),
            ["_ShadowSurfaceLight"] = () => skin.Set(value, 0.6f),
            ["_Alpha"] = () => skin.Set(value, 0),
            ["lightTest"] = () => skin.Set(value, 2.5f),
        };
        changes[value]();

        Assert.Equal((onHero, onGround), (Math.Sign(Look(head).X - hero.X), Math.Sign(Look(west).X - ground.X)));
    }

    /// <summary>
    /// A quad stands upright when made; a quarter turn about x lays it flat. Any rotation it had is
    /// replaced.
    /// </summary>
    private static MeshRenderer Lay(MeshRenderer quad)
    {
        quad.Transform.Euler = new Vector3(90, 0, 0);
        return quad;
    }

    /// <summary>Red, green and blue of a place of the world, once the light face has caught up.</summary>
    private Vector3 Look(Vector3 place)
    {
        Frames(3);
        var onScreen = scene.Eye.WorldToScreen(place);
        // The colour comes as hexadecimal digits, two for each channel, so the parts of the result
        // run from 0 to 255.
        var color = Convert.FromHexString(ColorAt(Rendering.Screen!, onScreen.X, onScreen.Y));
        return new Vector3(color[0], color[1], color[2]);
    }
}
