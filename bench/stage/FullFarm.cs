/*
 * Fills the stage with a repeatable scene for measuring: a map camera with 600 plots and 40
 * animated animals, and a second camera with 800 small sprites as a display. Build makes each
 * camera and then what it is to see; textures, body mesh and clips are computed here, so no asset
 * files are needed. Nothing is returned, as the objects are reached through the stage.
 */
using System.Numerics;
using Stage;

namespace Bench.Stage;

/// <summary>A busy farm to measure with: 600 sprites of a few atlases, 40 animals with moving bones, and a full head-up display.</summary>
internal static class FullFarm
{
    /// <summary>
    /// The seed makes the scene repeatable only while the calls keep their order. A second Build in
    /// the same process goes on with the sequence and picks other sprites.
    /// </summary>
    private static readonly Random random = new(1);

    public static void Build()
    {
        var map = MakeCamera("map", 0, CameraClear.Color, 1 << LayerDef.Default);
        map.OrthographicSize = 4.9f;
        map.Background = new Color(0.5f, 0.72f, 0.35f);
        AddSprites();
        AddAnimals();

        // The higher order and clearing only depth let the display lie over the farm's picture
        // instead of wiping it out.
        var ui = MakeCamera("ui", 10, CameraClear.Depth, 1 << LayerDef.UI);
        ui.OrthographicSize = 384;
        AddDisplay();
    }

    private static Camera MakeCamera(string name, float order, CameraClear clear, int mask)
    {
        var camera = new SceneObject(name).Add<Camera>();
        // Plots lie at z 0 to 3.9 and animals at -1, so at -20 the camera has all of them on one
        // side.
        camera.Transform.Position = new Vector3(0, 0, -20);
        (camera.IsOrthographic, camera.Order, camera.Clear, camera.CullingMask) = (true, order, clear, mask);
        return camera;
    }

    /// <summary>
    /// Paints 16 oval spots, one in each cell of a 4 by 4 grid, and cuts a sprite from each cell.
    /// Seeds up to 4 keep the colours within a byte: 4 gives red 250, while 5 would give 290.
    /// </summary>
    private static Sprite[] MakeAtlas(int seed)
    {
        const int size = 512, cell = 128;
        var pixels = new byte[size * size * 4];
        for (var y = 0; y < size; y++)
            for (var x = 0; x < size; x++)
            {
                // Counting y double makes the spot 128 pixels wide but 64 high. Its edge is
                // softened over the last pixel: a distance of 63.5 gives alpha 0.5.
                var from = new Vector2(x % cell - cell / 2, (y % cell - cell / 2) * 2).Length();
                var alpha = Math.Clamp(cell / 2 - from, 0, 1);
                // The colour is already multiplied by alpha. The whole-number division x / cell
                // gives each column of cells one blue: 60, 90, 120 or 150.
                var color = new Vector3(90 + seed * 40, 170 - seed * 20, 60 + x / cell * 30) * alpha;
                var at = (y * size + x) * 4;
                (pixels[at], pixels[at + 1], pixels[at + 2], pixels[at + 3]) = ((byte)color.X, (byte)color.Y, (byte)color.Z, (byte)(alpha * 255));
            }
        var atlas = new Texture(size, size, pixels, $"atlas {seed}");
        var sprites = new Sprite[16];
        for (var i = 0; i < sprites.Length; i++)
            sprites[i] = new Sprite(atlas, new Rect(i % 4 * cell, i / 4 * cell, cell, cell), new Vector2(0.5f));
        return sprites;
    }

    private static void AddSprites()
    {
        var atlases = new[] { MakeAtlas(0), MakeAtlas(1), MakeAtlas(2) };
        var farm = new SceneObject("farm");
        for (var i = 0; i < 600; i++)
        {
            // A row lies on the rows behind it; neighbours mostly come from one atlas, as fields and fences do.
            var (row, column) = (i / 15, i % 15);
            var sprite = new SceneObject("plot", farm).Add<SpriteRenderer>();
            // Six of the eight values choose atlas 0; atlases 1 and 2 get one each.
            sprite.Sprite = atlases[random.Next(8) switch { 0 => 1, 1 => 2, _ => 0 }][random.Next(16)];
            // Columns span x from -2.8 to 2.8 and rows y from -4.8 to 4.56. Higher rows get a
            // larger z, which puts them farther from the camera.
            sprite.Transform.LocalPosition = new Vector3(column * 0.4f - 2.8f, row * 0.24f - 4.8f, row * 0.1f);
        }
    }

    private static void AddAnimals()
    {
        // All animals share this mesh and the material; bones and clips are made for each. The
        // bone count must equal the length of the bones array below.
        var body = MakeBody(bones: 12, rings: 36, sides: 12);
        var material = new Material(StandardMaterials.Lit);
        for (var i = 0; i < 40; i++)
        {
            var animal = new SceneObject("animal");
            animal.Transform.Position = new Vector3(i % 5 - 2, i / 5 - 4, -1);
            animal.Transform.LocalScale = new Vector3(0.25f);
            var skin = new SceneObject("skin", animal).Add<SkinnedMeshRenderer>();
            var bones = new Transform[12];
            var parent = animal;
            var path = "";
            var tracks = new BoneTrack[bones.Length];
            for (var b = 0; b < bones.Length; b++)
            {
                parent = new SceneObject("bone", parent);
                parent.Transform.LocalPosition = new Vector3(0, b == 0 ? 0 : 0.25f, 0);
                bones[b] = parent.Transform;
                // All bones have the same name, so only the depth of the path tells them apart:
                // the third is bone/bone/bone.
                path += b == 0 ? "bone" : "/bone";
                tracks[b] = new BoneTrack(path) { Rotation = VectorCurve.Through([(0, default), (0.5f, new Vector3(0, 3, 8)), (1, default)], isLoop: true) };
            }
            (skin.Mesh, skin.Bones, skin.SharedMaterial) = (body, bones, material);
            var player = animal.Add<ClipPlayer>();
            player.Add(new AnimationClip("sway", 1, tracks) { Wrap = WrapMode.Loop });
            player.Play("sway");
        }
    }

    /// <summary>A tube along y with a bone every quarter of a unit.</summary>
    private static Mesh MakeBody(int bones, int rings, int sides)
    {
        var mesh = new Mesh("body") { Vertices = new Vector3[rings * sides], Normals = new Vector3[rings * sides], Weights = new BoneWeights[rings * sides] };
        var indices = new List<int>();
        for (var i = 0; i < mesh.Vertices.Length; i++)
        {
            var (ring, side) = (i / sides, i % sides);
            var (sin, cos) = MathF.SinCos(side * MathF.Tau / sides);
            var height = ring * bones * 0.25f / rings;
            mesh.Vertices[i] = new Vector3(cos * 0.4f, height, sin * 0.4f);
            mesh.Normals[i] = new Vector3(cos, 0, sin);
            // Each vertex is shared by the bone below it and the next one up. Ring 4 of 36 with 12
            // bones has height 0.333, so bone 1 gets 0.667 and bone 2 gets 0.333. Above the last
            // bone both indices are 11 and the weights still add up to 1.
            var bone = Math.Min((int)(height / 0.25f), bones - 1);
            var next = Math.Min(bone + 1, bones - 1);
            var share = height / 0.25f - bone;
            mesh.Weights[i] = new BoneWeights((byte)bone, (byte)next, 0, 0, 1 - share, share);
            // The top ring has no ring above it to join with triangles.
            if (ring == rings - 1)
                continue;
            // The remainder leads from the last side back to the first and so closes the tube.
            var beside = ring * sides + (side + 1) % sides;
            indices.AddRange([i, i + sides, beside + sides, i, beside + sides, beside]);
        }
        mesh.Indices = [.. indices];
        // Bone i rests i * 0.25 above the root, so its bind pose moves vertices down by that much.
        // The spacing must match the bones made in AddAnimals.
        mesh.BindPoses = new Matrix4x4[bones];
        for (var i = 0; i < bones; i++)
            mesh.BindPoses[i] = Matrix4x4.CreateTranslation(0, -i * 0.25f, 0);
        return mesh;
    }

    private static void AddDisplay()
    {
        // Buttons, bars and some 600 letters: as many rectangles as a canvas would make of them.
        var icons = MakeAtlas(3);
        var display = new SceneObject("display") { Layer = LayerDef.UI };
        for (var i = 0; i < 800; i++)
        {
            var sprite = new SceneObject("part", display).Add<SpriteRenderer>();
            sprite.SharedMaterial = StandardMaterials.UI;
            sprite.Sprite = icons[i % 16];
            // Two bands of ten rows with a gap between them: y runs from -380 to -272 for the
            // first 400 parts and from 250 to 358 for the rest.
            sprite.Transform.LocalPosition = new Vector3(i % 40 * 10 - 200, i / 40 * 12 + (i < 400 ? -380 : 130), 0);
            sprite.Transform.LocalScale = new Vector3(i < 60 ? 40 : 9);
        }
    }
}
