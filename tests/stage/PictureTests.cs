/*
 * Draws small scenes into a real window and reads single pixels back, to check order, depth,
 * cameras, image effects, shaders and what is kept on the graphics card. A test makes a camera,
 * then squares or models, runs frames and asks ColorAt for places in world units; the picture
 * reaches about 2.16 units to each side and 3.84 up and down. The camera stands at z = -20, so a
 * smaller z is nearer. Messages about broken shaders and pictures are collected in Problems, and
 * FrameStats counts draw calls and living resources.
 */
using System.Numerics;
using Stage;

namespace Tests.Stage;

[Collection("stage")]
public sealed class PictureTests : PictureFixture
{
    private const string Red = "ff0000", Green = "00ff00", Blue = "0000ff", Black = "000000";

    private static readonly Color red = new(1, 0, 0), green = new(0, 1, 0), blue = new(0, 0, 1);

    /// <summary>
    /// Depth and order are set against each other: blue is farthest but has the highest order,
    /// green is nearest with the lowest. At -0.2 all three overlap and blue wins, at 0.8 red covers
    /// the nearer green, and at 1.2 only green is left.
    /// </summary>
    [Fact]
    public void Sorting_order_comes_before_depth_for_sprites_and_models_alike()
    {
        MakeCamera();
        MakeSquare(red, new Vector3(0, 0, 0), order: 1);
        MakeModel(green, new Vector3(0.5f, 0, -3), order: 0);
        MakeModel(blue, new Vector3(-0.5f, 0, 5), order: 2);
        Frames();

        Assert.Equal(Blue, ColorAt(-0.2f, 0));
        Assert.Equal(Red, ColorAt(0.8f, 0));
        Assert.Equal(Green, ColorAt(1.2f, 0));
    }

    [Fact]
    public void A_changing_mesh_that_outgrows_the_memory_of_a_frame_is_drawn()
    {
        MakeCamera();
        var model = new SceneObject("large").Add<MeshRenderer>();
        // Only the first three corners are used; the others just make the mesh heavy, with 2.4
        // million bytes for the positions alone.
        var corners = new Vector3[200_000];
        (corners[0], corners[1], corners[2]) = (new(-1, -1, 0), new(0, 1, 0), new(1, -1, 0));
        model.Mesh = new Mesh { IsDynamic = true, Vertices = corners, Indices = [0, 1, 2] };
        model.SharedMaterial = StandardMaterials.Sprite;
        // A second, ordinary thing shows that the large mesh does not spoil the rest of the frame.
        MakeSquare(red, new Vector3(0, 2.5f, 0));
        Frames(4);

        Assert.Equal(("ffffff", Red), (ColorAt(0, 0), ColorAt(0, 2.5f)));
        Assert.Empty(Problems);
    }

    [Fact]
    public void Triangles_in_pixels_cover_only_their_part_of_a_picture()
    {
        MakeCamera();
        MakeSquare(red);
        Frames();
        // The corners are in pixels from the lower left, with (216, 384) the middle of the window.
        // The point (0.2, 0.2) is 20 + 20 pixels from the right angle and inside, since the
        // slanted side is at a sum of 100; (0.8, 0.8) is beyond it.
        var corner = new Mesh { Vertices = [new(216, 384, 0), new(216, 484, 0), new(316, 384, 0)], Indices = [0, 1, 2], Colors = [(Color32)blue, (Color32)blue, (Color32)blue] };
        Rendering.DrawOver(Rendering.Screen!, corner, StandardMaterials.Sprite);

        Assert.Equal((Blue, Red, Red), (ColorAt(0.2f, 0.2f), ColorAt(0.8f, 0.8f), ColorAt(-0.2f, 0.2f)));
    }

    [Fact]
    public void Within_one_order_the_nearer_thing_covers_the_farther()
    {
        MakeCamera();
        MakeSquare(red, new Vector3(0, 0, 1));
        MakeSquare(green, new Vector3(0.5f, 0, -1));
        MakeModel(blue, new Vector3(1, 0, 0));
        Frames();

        Assert.Equal(Red, ColorAt(-0.9f, 0));
        Assert.Equal(Green, ColorAt(0.5f, 0));
        Assert.Equal(Blue, ColorAt(1.8f, 0));
    }

    /// <summary>
    /// A negative scale on one axis reverses the winding of the triangles, so without a correction
    /// their fronts would count as backs and be left out. A mesh of 4 corners and one of 441 are
    /// both tried.
    /// </summary>
    [Fact]
    public void A_mirrored_model_keeps_its_front()
    {
        MakeCamera();
        MakeModel(red, new Vector3(-1, 0, 0)).Transform.LocalScale = new Vector3(-1, 1, 1);
        var large = MakeModel(green, new Vector3(1, 0, 0));
        large.Mesh = Grid(20);
        large.Transform.LocalScale = new Vector3(-1, 1, 1);
        Frames();

        Assert.Equal(Red, ColorAt(-1, 0));
        Assert.Equal(Green, ColorAt(1, 0));
    }

    [Fact]
    public void A_camera_draws_its_layers_into_a_texture_the_right_way_up()
    {
        // The lower order makes this camera draw first, so its texture is filled before the other
        // camera shows it.
        var inner = MakeCamera(order: -1);
        inner.CullingMask = 1 << LayerDef.UIMODEL;
        inner.Target = new RenderTexture(100, 200, 1);
        inner.OrthographicSize = 1;
        // The inner camera sees from -1 to 1, and the square covers 0 to 2, so just the upper half
        // turns green. A picture stored upside down would swap the two colours checked below.
        MakeSquare(green, new Vector3(0, 1, 0)).SceneObject.Layer = LayerDef.UIMODEL;

        // Only layer 0 is drawn here, which keeps the green square itself out of the window; it
        // can appear through the texture alone.
        MakeCamera().CullingMask = 1;
        var shown = MakeSquare(Color.White);
        shown.Sprite = new Sprite(inner.Target);
        Frames();

        Assert.Equal(Green, ColorAt(0, 0.9f));
        Assert.Equal(Black, ColorAt(0, -0.9f));
    }

    [Fact]
    public void Image_effects_work_in_order_and_may_draw_a_picture_into_itself()
    {
        var camera = MakeCamera();
        MakeSquare(new Color(0.2f, 0.4f, 0.6f));
        camera.SceneObject.Add<Turned>();
        camera.SceneObject.Add<Turned>();
        var third = camera.SceneObject.Add<Turned>();
        Frames();
        // red, green, blue turn three times and are where they were.
        Assert.Equal("336699", ColorAt(0, 0));

        third.Enabled = false;
        Frames();
        Assert.Equal("669933", ColorAt(0, 0));
    }

    [Fact]
    public void Equal_neighbours_are_drawn_in_one_go_even_in_materials_of_their_own()
    {
        MakeCamera();
        // Asking for Material and not SharedMaterial gives each square its own, so the single draw
        // call shows that materials are compared by their values.
        for (var i = 0; i < 20; i++)
            MakeSquare(red, new Vector3(0, 0, -i)).Material!.Color = Color.White;
        Frames();
        // The count starts after a first frame, so it holds the draw calls of one frame only.
        FrameStats.Restart();
        Frames();
        Assert.Equal(1, FrameStats.DrawCalls);

        // This one stands between z = -9 and z = -10. Drawing in order of depth needs the squares
        // behind it, then it, then those in front: three calls.
        MakeSquare(red, new Vector3(0, 0, -9.5f)).Material!.Color = new Color(0, 1, 0);
        Frames();
        FrameStats.Restart();
        Frames();
        Assert.Equal(3, FrameStats.DrawCalls);
    }

    [Fact]
    public void A_renderer_hears_when_the_cameras_lose_sight_of_it()
    {
        MakeCamera();
        var square = MakeSquare(red);
        List<bool> heard = [];
        square.VisibilityChanged += heard.Add;
        Frames(2);
        square.Transform.Position = new Vector3(100, 0, 0);
        Frames(2);
        square.Transform.Position = default;
        Frames();
        // No frame follows, so switching off must report the loss of sight by itself.
        square.Enabled = false;
        Assert.Equal([true, false, true, false], heard);
    }

    /// <summary>
    /// Counts are taken after two frames, when what the stage itself needs is loaded. Each round
    /// adds exactly one texture, mesh and program and has to return to the same counts; going round
    /// five times shows that nothing piles up.
    /// </summary>
    [Fact]
    public void Destroyed_things_leave_the_graphics_card()
    {
        MakeCamera();
        Frames(2);
        var (textures, meshes, programs) = (FrameStats.Textures, FrameStats.Meshes, FrameStats.Programs);
        for (var i = 0; i < 5; i++)
        {
            var model = MakeModel(red, default);
            // The small mesh and plain shader from MakeModel are replaced before any frame runs,
            // so they do not enter the counts.
            model.Mesh = Grid(20);
            model.SharedMaterial!.MainTexture = new Texture(8, 8, new byte[256]);
            model.SharedMaterial.Shader = Shader.Load("""
                [shader Test/Passing]
                _MainTex = white
                [pass]
                [vertex]
                void main() { gl_Position = ViewProjection * worldPosition(); }
                [fragment]
                void main() { pixel = texture(_MainTex, vec2(0.5)); }
                """, "passing.shader")!;
            Frames();
            Assert.Equal((textures + 1, meshes + 1, programs + 1), (FrameStats.Textures, FrameStats.Meshes, FrameStats.Programs));
            // Mesh, texture and shader are destroyed while the model still refers to them; the
            // model goes last, and no frame is drawn in between.
            StageObject.Destroy(model.Mesh);
            StageObject.Destroy(model.SharedMaterial.MainTexture);
            StageObject.Destroy(model.SharedMaterial.Shader);
            StageObject.Destroy(model.SceneObject);
            Frames(2);
            Assert.Equal((textures, meshes, programs), (FrameStats.Textures, FrameStats.Meshes, FrameStats.Programs));
        }
    }

    [Fact]
    public void A_skinned_mesh_follows_its_bones()
    {
        MakeCamera();
        var body = new SceneObject("body").Add<SkinnedMeshRenderer>();
        var (foot, head) = (new SceneObject("foot").Transform, new SceneObject("head").Transform);
        body.Mesh = Grid(1);
        // The lower corners hang on the foot, the upper ones on the head.
        body.Mesh.Weights = [new(0, 0, 0, 0, 1), new(0, 0, 0, 0, 1), new(1, 0, 0, 0, 1), new(1, 0, 0, 0, 1)];
        body.Mesh.BindPoses = [Matrix4x4.Identity, Matrix4x4.Identity];
        body.Bones = [foot, head];
        body.SharedMaterial = new Material(Shader.Find("Unlit/Color")!) { Color = red };
        // Only the upper corners rise, from 1 to 2.5. The square is stretched: red at 2.2 and
        // still at -0.9, empty at 2.7.
        head.Position = new Vector3(0, 1.5f, 0);
        Frames();

        Assert.Equal(Red, ColorAt(0, 2.2f));
        Assert.Equal(Red, ColorAt(0, -0.9f));
        Assert.Equal(Black, ColorAt(0, 2.7f));
    }

    [Fact]
    public void More_materials_than_parts_draw_the_mesh_again()
    {
        MakeCamera();
        var model = MakeModel(red, default);
        // Blended over red at 0.999, the remainder is 0.001 * 255 = 0.26, which rounds to 0, so
        // the pixel reads as pure green.
        var glow = new Material(StandardMaterials.Sprite) { Color = new Color(0, 1, 0, 0.999f) };
        model.SharedMaterials = [model.SharedMaterial!, glow];
        Frames();
        Assert.Equal(Green, ColorAt(0, 0));
    }

    [Fact]
    public void A_broken_shader_shows_and_names_its_file_and_line()
    {
        MakeCamera();
        var shader = Shader.Load("""
            [shader Test/Wrong]
            [pass]
            [vertex]
            void main() { gl_Position = ViewProjection * worldPosition(); }
            [fragment]
            void main()
            {
                pixel = nonsense;
            }
            """, "farm/wrong.shader")!;
        MakeSquare(red).SharedMaterial = new Material(shader);
        Frames();

        // The line is counted from the top of the whole text, not from the start of its [fragment]
        // part: the wrong word is in the eighth line.
        Assert.Contains(Problems, p => p.StartsWith("farm/wrong.shader:8: "));
        // A shader that does not compile is not left out; the square appears in a glaring colour.
        Assert.Equal("ff00cc", ColorAt(0, 0));
    }

    [Theory]
    [InlineData("[pass]", 1, "expected [shader NAME] first")]
    [InlineData("[shader A]\nqueue = high", 2, "\"high\" is neither a texture")]
    [InlineData("[shader A]\n\n[pass]\nblend = some", 4, "\"some\" is none of none, alpha")]
    public void A_shader_that_cannot_be_read_is_named_with_its_line(string text, int line, string problem)
    {
        // Mistakes in the layout of the text are reported on loading, without anything being
        // drawn, and only one for each text.
        Shader.Load(text, "a.shader");
        Assert.StartsWith($"a.shader:{line}: {problem}", Assert.Single(Problems));
    }

    [Fact]
    public void Keywords_and_values_reach_shaders_from_all_sides()
    {
        MakeCamera();
        var shader = Shader.Load("""
            [shader Test/Values]
            keywords = BLUE_ON
            _Green = 0
            [pass]
            depth = off
            [vertex]
            void main() { gl_Position = ViewProjection * worldPosition(); }
            [fragment]
            uniform float _Red;
            void main()
            {
                pixel = vec4(_Red, _Green, 0.0, 1.0);
            #ifdef BLUE_ON
                pixel.b = 1.0;
            #endif
            }
            """, "values.shader")!;
        var material = new Material(shader);
        var square = MakeSquare(Color.White);
        square.SharedMaterial = material;
        Frames();
        // So far nobody has set _Red, and _Green has the shader's own default of 0.
        Assert.Equal(Black, ColorAt(0, 0));

        Shader.Globals.Set(ShaderProperty.Number("_Red"), Vector4.One);
        material.SetKeyword("BLUE_ON", true);
        Frames();
        Assert.Equal("ff00ff", ColorAt(0, 0));

        square.Values = new ShaderValues();
        square.Values.Set(ShaderProperty.Number("_Green"), Vector4.One);
        // The material's 0 must win over the global 1 for _Red, and the renderer's own 1 over the
        // shader's default for _Green. Without the keyword blue goes as well, so only green
        // remains.
        material.Set("_Red", 0);
        material.SetKeyword("BLUE_ON", false);
        Frames();
        Assert.Equal(Green, ColorAt(0, 0));
    }

    [Fact]
    public void A_damaged_picture_shows_a_pattern_and_is_named()
    {
        // Decoding does not throw; it gives a usable texture and one message that begins with the
        // file's name.
        var texture = Pictures.Decode([1, 2, 3], "cow.png");
        Assert.StartsWith("cow.png: ", Assert.Single(Problems));
        Assert.True(texture.Width > 0);
    }

    private static MeshRenderer MakeModel(Color color, Vector3 at, int order = 0)
    {
        var renderer = new SceneObject("model").Add<MeshRenderer>();
        renderer.Mesh = Grid(1);
        renderer.SharedMaterial = new Material(Shader.Find("Unlit/Color")!) { Color = color };
        (renderer.SortingOrder, renderer.Transform.Position) = (order, at);
        return renderer;
    }

    /// <summary>A square of two units that faces the camera, in cells.</summary>
    private static Mesh Grid(int cells)
    {
        var mesh = new Mesh("grid") { Vertices = new Vector3[(cells + 1) * (cells + 1)], Indices = new int[cells * cells * 6] };
        // Corners run row by row from the lower left, scaled to reach from -1 to 1. With one cell
        // they are (-1, -1), (1, -1), (-1, 1) and (1, 1).
        for (var i = 0; i < mesh.Vertices.Length; i++)
            mesh.Vertices[i] = new Vector3(i % (cells + 1), i / (cells + 1), 0) * 2 / cells - new Vector3(1, 1, 0);
        for (var i = 0; i < cells * cells; i++)
        {
            // A row has one corner more than it has cells, so the cell's number is split into row
            // and column first: with 20 cells, cell 20 begins the second row at corner 21.
            var corner = i / cells * (cells + 1) + i % cells;
            // Both triangles run clockwise as the camera sees them; turning one round would make
            // it show its back.
            int[] quad = [corner, corner + cells + 1, corner + cells + 2, corner, corner + cells + 2, corner + 1];
            quad.CopyTo(mesh.Indices, i * 6);
        }
        return mesh;
    }

    private sealed class Turned : Behaviour, IImageEffect
    {
        private static readonly Material material = new(Shader.Load("""
            [shader Test/Turned]
            _MainTex = white
            [shared]
            varying vec2 uv;
            [pass]
            cull = none
            depth = off
            [vertex]
            void main() { uv = meshUv; gl_Position = vec4(meshPosition, 1.0); }
            [fragment]
            void main() { pixel = texture(_MainTex, uv).brga; }
            """, "turned.shader")!);

        public void Apply(RenderTexture source, RenderTexture target)
        {
            Rendering.Copy(source, target);
            // Source and target are the same picture here, so Copy has to cope with reading what
            // it is writing.
            Rendering.Copy(target, target, material);
        }
    }
}
