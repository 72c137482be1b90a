/*
 * Draws small scenes, mostly with shaders written on the spot, and compares single pixels with the
 * colours that textures, lightmaps, normals and includes should give. Paint joins the pieces of a
 * shader with Head and Pass, MakeCube puts a material on a cube, and a frame has to run before
 * ColorAt can see a change. The later tests look in the same way at a tool's button and the grass
 * of a level, and read the text of the drawing statistics.
 */
using System.Numerics;
using BrixEngine;
using Builder;
using Stage;
using Tests.Content;

namespace Tests.Stage;

[Collection("stage")]
public sealed class SurfacePictureTests : PictureFixture
{
    private const string Head = "[shader Test/Surface]\nqueue = 2000\n";
    /// <summary>
    /// Calls pass(), which the [shared] part has to define, and leaves [fragment] open for the
    /// caller's main.
    /// </summary>
    private const string Pass = "[pass]\n[vertex]\nvoid main() { gl_Position = ViewProjection * worldPosition(); pass(); }\n[fragment]\n";

    private static readonly Texture redAndGreen = new(2, 1, [255, 0, 0, 255, 0, 255, 0, 255]) { Filter = TextureFilter.Point };

    [Fact]
    public void A_texture_repeats_and_shifts_as_its_material_says()
    {
        var file = Path.GetTempFileName();
        File.WriteAllBytes(file, new BundleFile()
            .With("stripes.png", Pictures.EncodePng(redAndGreen.Pixels!, 2, 1))
            .With("stripes.material", """{ "shader": "Unlit/Color", "_MainTex": { "texture": "stripes.png", "repeats": true, "scale": [2, 1] } }""").ToBytes());
        var material = (Material)Bundle.OpenNow(file).LoadNow("stripes.material", typeof(Material))!;
        File.Delete(file);
        MakeCamera();
        MakeCube(material, 0).Transform.LocalScale = new Vector3(4);
        Frames();

        material.MainTexture!.Filter = TextureFilter.Point;
        // The face is 4 wide and shows the texture twice, so each stripe is 1 wide and is read at
        // its middle.
        Assert.Equal("ff0000 00ff00 ff0000 00ff00", Stripes());
        material.SetTextureOffset("_MainTex", new Vector2(0.5f, 0));
        Assert.Equal("00ff00 ff0000 00ff00 ff0000", Stripes());
        material.MainTexture.Repeats = false;
        // Across the face u runs from 0.5 to 2.5. Without repeating, what lies past 1 takes the
        // green of the edge, and 0.5 to 1 is green anyway.
        Assert.Equal("00ff00 00ff00 00ff00 00ff00", Stripes());

        string Stripes()
        {
            Frames();
            return string.Join(' ', new[] { -1.5f, -0.5f, 0.5f, 1.5f }.Select(static x => ColorAt(x, 0)));
        }
    }

    [Fact]
    public void New_pixels_reach_their_own_texture_while_another_one_was_bound_last()
    {
        MakeCamera();
        var (first, second) = (new Texture(1, 1, [0, 0, 0, 255]), new Texture(1, 1, [0, 0, 0, 255]));
        var material = Paint("uniform sampler2D _First;\nuniform sampler2D _Second;", "", "vec4(texture(_First, vec2(0.5)).r, texture(_Second, vec2(0.5)).r, 0.0, 1.0)");
        material.Set("_First", first);
        material.Set("_Second", second);
        MakeCube(material, 0);
        Frames();

        // The frame before bound both textures. Pixels that landed in the second one by mistake
        // would give 00ff00, since the shader shows that one as green.
        first.Pixels = [255, 0, 0, 255];
        Frames();
        Assert.Equal("ff0000", ColorAt(0, 0));
        second.Pixels = [255, 0, 0, 255];
        Frames();
        Assert.Equal("ffff00", ColorAt(0, 0));
    }

    [Fact]
    public void Every_renderer_gets_its_own_piece_of_its_scenes_lightmaps()
    {
        MakeCamera();
        var material = Paint("varying vec2 uv;", "uv = lightmapUv();", "texture(_Lightmap, uv)");
        // A scale of 0 leaves only the offset, so a whole cube reads one spot of the map: 0.25 is
        // in the red half, 0.75 in the green one.
        foreach (var (x, slot, offset) in new[] { (-1.2f, 1, 0.25f), (0, 1, 0.75f), (1.2f, Lightmaps.None, 0) })
        {
            var cube = MakeCube(material, x);
            (cube.LightmapIndex, cube.LightmapScaleOffset) = (slot, new Vector4(0, 0, offset, 0));
        }
        // Takes slot 0, so that the next map gets slot 1, which the cubes ask for.
        Install(Texture.White);
        var part = Install(redAndGreen);

        Frames();
        Assert.Equal(("ff0000", "00ff00", "ffffff"), (ColorAt(-1.2f, 0), ColorAt(0, 0), ColorAt(1.2f, 0)));
        StageObject.Destroy(part);
        Frames();
        // The cube still asks for slot 1, which is gone, and is drawn in white like the one
        // without a slot.
        Assert.Equal(("ffffff", 1), (ColorAt(0, 0), Lightmaps.Table.Count));

        static SceneObject Install(Texture map)
        {
            var holder = new SceneObject("lightmaps", active: false);
            holder.Add<SceneLightmaps>().Textures = [map];
            // The component is created only now, when its textures are in place.
            holder.SetActive(true);
            return holder;
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Normals_stay_upright_on_stretched_things(bool isBall)
    {
        MakeCamera();
        var stretched = new SceneObject("stretched").Transform;
        var thing = MakeCube(Paint("varying vec3 normal;", "normal = worldNormal();", "vec4(abs(normal), 1.0)"), 0);
        thing.Mesh = isBall ? Primitives.Sphere : Primitives.Cube;
        thing.Transform.SetParent(stretched);
        thing.Transform.LocalEuler = new Vector3(0, 45, 0);
        stretched.LocalScale = new Vector3(3, 1, 1);
        Frames();

        // Half way round, the surface rises by one for three across.
        var normal = Convert.FromHexString(ColorAt(1.06f, 0));
        // Turned by 45 degrees, the normal has equal parts of x and z, and stretching x by 3
        // divides its x by 3. Treated like a position it would give 3 instead. The place read,
        // 1.06, is 3 * 0.5 * sin 45.
        Assert.Equal(1 / 3f, (float)normal[0] / normal[2], 0.04f);
    }

    [Fact]
    public void Shaders_share_code_and_properties_and_faults_name_the_included_file()
    {
        var files = new Dictionary<string, string>
        {
            ["values.glsl"] = "property glow = 1",
            ["tint.glsl"] = "#include \"base.glsl\"\nvec4 tint() { return base() * vec4(1.0, glow, 0.0, 1.0); }",
            ["base.glsl"] = "vec4 base() { return vec4(1.0); }",
            ["bad.glsl"] = "\nfloat worse() { return nothing; }",
        };
        // base.glsl is asked for twice, here and by tint.glsl, and must go in once, or base()
        // would be defined twice.
        var text = Head + "#include \"values.glsl\"\n[shared]\n#include \"base.glsl\"\nvoid pass() { }\n" + Pass + "#include \"tint.glsl\"\nvoid main() { pixel = tint(); }";
        MakeCamera();
        var cube = MakeCube(Load(text), 0);
        Frames();
        Assert.Equal("ffff00", ColorAt(0, 0));
        cube.Material!.Set("glow", 0);
        Frames();
        Assert.Equal("ff0000", ColorAt(0, 0));

        cube.SharedMaterial = Load(text + "\n#include \"bad.glsl\"");
        Frames();
        Load(text + "\n#include \"gone.glsl\"");
        Assert.StartsWith("bad.glsl:2: ", Problems[0]);
        Assert.Equal("test.shader:13: there is no file \"gone.glsl\" to include", Problems[^1]);

        Material Load(string source) => new(Shader.Load(ShaderIncludes.Attach(source, files.GetValueOrDefault), "test.shader")!);
    }

    [Fact]
    public void A_tools_button_is_there_while_it_is_asked_for_and_tells_of_each_click_once()
    {
        MakeCamera().Background = Color.White;
        var before = SceneObject.LiveCount;
        var tool = new SceneObject("tool").Add<Counter>();
        Frames(2);
        // The button's rectangle counts from the top and ColorAt from the bottom: 22 below the top
        // of 768 is 2 inside the button's upper edge.
        Assert.NotEqual("ffffff", ColorAt(Rendering.Screen!, 12, 768 - 22));

        for (var i = 0; i < 3; i++)
        {
            Hand.MoveMouse(new Vector2(50, 40));
            Hand.PressMouse();
            Frames(2);
            Hand.ReleaseMouse();
            Frames(2);
        }

        Assert.Equal((2, "ffffff"), (tool.Clicks, ColorAt(Rendering.Screen!, 12, 768 - 22)));
        StageObject.Destroy(tool.SceneObject);
        Frames();
        Assert.Equal(before, SceneObject.LiveCount);
    }

    /// <summary>
    /// The rows stand on both sides of each change of colour: with the two draws of the houses
    /// added, 90, 150 and 200 are the last totals of green, yellow and orange.
    /// </summary>
    [Theory]
    [InlineData(88, 0, 1)]
    [InlineData(89, 1, 1)]
    [InlineData(148, 1, 1)]
    [InlineData(149, 0.7f, 0.4f)]
    [InlineData(198, 0.7f, 0.4f)]
    [InlineData(199, 1, 0)]
    public void The_statistics_count_what_the_camera_sees(int moving, float red, float green)
    {
        MakeCamera().SceneObject.Add<RuntimeStatsShower>();
        for (var i = 0; i < moving; i++)
            MakeCube(StandardMaterials.Lit, 0);
        // Static houses with the same material and lightmap are drawn as one, so slots 0, 0 and 1
        // make 2 draws of 3 things. The sprite out of sight and the cube without a material are
        // not counted.
        foreach (var slot in (int[])[0, 0, 1])
        {
            var house = MakeCube(StandardMaterials.Unlit, 1);
            (house.SceneObject.IsStatic, house.LightmapIndex) = (true, slot);
        }
        MakeCube(StandardMaterials.Sprite, 50);
        MakeCube(null, 0);
        Frames(2);

        var line = SceneObject.Find("GUI")!.GetInChildren<Text>()!;
        Assert.Equal(($"Stats :[ {moving + 2} - 2 - {moving} - {moving + 3} ]", new Color(red, green, 0)), (line.Content, line.Color));
    }

    [Theory]
    [InlineData(TerrainXQualityLevel.High)]
    [InlineData(TerrainXQualityLevel.Mid)]
    public void The_levels_grass_lies_down_under_a_foot_and_stands_again_later(TerrainXQualityLevel quality)
    {
        var files = SourceFile.FindAll(BuildOptions.FindContent()).ToLookup(static file => file.Name, static file => File.ReadAllText(file.Path));
        var plants = new Material(Shader.Load(ShaderIncludes.Attach(files["level-plants.shader"].Single(), name => files[name].Single()), "plants")!);
        MakeCamera();
        MakeCube(plants, 0).Mesh = new Mesh
        {
            Vertices = [new(-0.5f, 0, 0), new(-0.5f, 1, 0), new(0.5f, 1, 0), new(0.5f, 0, 0)],
            Uv = [Vector2.Zero, Vector2.UnitX, Vector2.UnitX, Vector2.Zero],
            Indices = [0, 1, 2, 0, 2, 3],
        };
        GrassInteraction.Instance.DoStart(-8, 0, -8, waveTime: 0.3f, length: 16, quality);

        // The order matters: each call starts from the state the one before left, so the last one
        // shows that the grass has risen again.
        Assert.Equal((true, false, true), (StandsWithFootAt(5), StandsWithFootAt(0), StandsWithFootAt(5)));
        GrassInteraction.Instance.DoEnd();

        bool StandsWithFootAt(float x)
        {
            for (var i = 0; i < 15; i++)
            {
                GrassInteraction.UpdatePos(x, 0, 0, 1, ETexMask.Grass);
                GrassInteraction.Instance.DoUpdate();
                Frames();
            }
            // Looks near the tip of a plant that is 1 high; once it lies flat, the black
            // background shows there.
            return ColorAt(0, 0.8f) != "000000";
        }
    }

    /// <summary>
    /// The [shared] part goes into both stages. The #ifdef keeps pass() out of the fragment stage,
    /// where varyings cannot be written.
    /// </summary>
    private static Material Paint(string shared, string vertex, string pixel) =>
        new(Shader.Load($"{Head}[shared]\n{shared}\n#ifdef VERTEX\nvoid pass() {{ {vertex} }}\n#endif\n{Pass}void main() {{ pixel = {pixel}; }}", "test.shader")!);

    /// <summary>
    /// Sets SharedMaterial, so that cubes made with one material go on sharing it.
    /// </summary>
    private static MeshRenderer MakeCube(Material? material, float x)
    {
        var cube = new SceneObject("cube").Add<MeshRenderer>();
        (cube.Mesh, cube.SharedMaterial, cube.Transform.Position) = (Primitives.Cube, material, new Vector3(x, 0, 0));
        return cube;
    }

    /// <summary>Has a button until that was clicked twice.</summary>
    private sealed class Counter : GuiBehaviour
    {
        public int Clicks { get; private set; }

        protected override void OnGui(Gui gui)
        {
            // After two clicks Button is no longer called, and that alone takes the button away; a
            // third click finds nothing.
            if (Clicks < 2 && gui.Button(new Rect(10, 20, 100, 40), "more"))
                Clicks++;
        }
    }
}
