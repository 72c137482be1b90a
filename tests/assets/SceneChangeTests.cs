/*
 * Runs a hundred scene changes, each from a newly opened bundle, and watches for leaks. Every
 * tenth round it unloads unused assets and notes the live objects, textures and meshes, and at the
 * end these notes are compared with each other.
 */
using Stage;
using Tests.Stage;

namespace Tests.Content;

[Collection("stage")]
public sealed class SceneChangeTests : PictureFixture
{
    private const string Yard = """
        [
          { "name": "camera", "tag": "MainCamera", "position": [0, 0, -20], "Camera": { "IsOrthographic": true } },
          { "name": "ground", "SpriteRenderer": { "Sprite": "grass.png" }, "children": [{ "name": "mill", "SpriteRenderer": "mill.png" }] },
        ]
        """;

    [Fact]
    public void A_hundred_scene_changes_leave_objects_and_graphics_memory_level()
    {
        var bytes = new BundleFile().WithPicture("grass.png", 64, 64).WithPicture("mill.png", 64, 64).With("farm.scene", Yard).With("harbour.scene", Yard).ToBytes();
        var heard = new List<string>();
        Scenes.Loaded += (s, mode) => heard.Add($"{s.Name} {Camera.Main!.SceneObject.Scene.Name} {mode}");
        var levels = new List<(int Objects, int Textures, int Meshes)>();
        for (var i = 0; i < 100; i++)
        {
            var bundle = Loading.Wait(Bundle.Open(bytes, "scenes.bundle"))!;
            Loading.Wait(SceneLoader.Load(i % 2 == 0 ? "farm" : "harbour", SceneLoadMode.Single));
            // Half of the bundles take their assets with them at the next change, the others leave them to the collector.
            Scenes.Loaded += CloseOld;
            Frames(2);
            if (i % 10 == 9)
            {
                Assets.UnloadUnused();
                Frames();
                // Read at i = 9, 19 and so on up to 99, when the harbour is the open scene, so
                // that like is compared with like.
                levels.Add((SceneObject.LiveCount, Rendering.Device!.Textures, Rendering.Device.Meshes));
            }

            void CloseOld(Scene scene, SceneLoadMode mode)
            {
                // Takes itself off first, so that a bundle is unloaded once and not again at each
                // later change.
                Scenes.Loaded -= CloseOld;
                bundle.Unload(withAssets: bundle.Id % 2 == 0);
            }
        }

        Assert.Equal(100, heard.Count);
        // The last round is i = 99, an odd number and so the harbour. The middle name shows that
        // Camera.Main already belongs to the new scene when Loaded is raised.
        Assert.Equal("harbour harbour Single", heard[^1]);
        Assert.Empty(Problems);
        Assert.All(levels, level => Assert.Equal(levels[0].Objects, level.Objects));
        Assert.InRange(levels[^1].Textures - levels[0].Textures, -2, 2);
        Assert.Equal(levels[0].Meshes, levels[^1].Meshes);
    }
}
