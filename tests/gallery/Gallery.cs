using System.Numerics;
using Builder;
using Stage;
using Tests.Playing;

namespace Tests.Gallery;

/// <summary>Everything that the stage can do, on one page to scroll through.</summary>
internal sealed class Gallery : ITestScene
{
    private static readonly string folder = Path.Combine(AppContext.BaseDirectory, "gallery");

    private readonly Camera camera = new SceneObject("UI Camera").Add<Camera>();

    public void Open(GameLoop loop)
    {
        OpenBundles();
        (camera.IsOrthographic, camera.OrthographicSize, camera.CullingMask) = (true, Screen.Size.Y / 2, 1 << Layers.UI);
        (camera.Order, camera.Transform.Position) = (10, new Vector3(0, 0, -500));
        var page = Load<Template>("gallery").Create();
        var canvas = page.Get<Canvas>()!;
        (canvas.Camera, canvas.PlaneDistance) = (camera, 500);
        ShowFarm(page.FindDeep("Farm")!);
        FillMarket(page.FindDeep("Market")!);
    }

    /// <summary>Builds the page's content as the game's is built, together with the game's models and controls.</summary>
    private static void OpenBundles()
    {
        var source = Path.Combine(folder, "content");
        var content = BuildOptions.FindContent();
        foreach (var (name, from) in new[] { ("ui", "ui"), ("models", "models"), ("gallery", "../tests/gallery/content") })
            CopyNew(Path.Combine(content, from), Path.Combine(source, name));
        var result = ContentBuilder.Build(new BuildOptions(source, Path.Combine(folder, "built")) { ScriptAssembly = null });
        foreach (var error in result.Errors)
            Log.Error(error);
        foreach (var bundle in Directory.EnumerateFiles(Path.Combine(folder, "built", "bundles")))
            Bundle.OpenNow(bundle);
    }

    private static void CopyNew(string from, string to)
    {
        Directory.CreateDirectory(to);
        foreach (var old in Directory.EnumerateFiles(to).Where(f => !File.Exists(Path.Combine(from, Path.GetFileName(f)))).ToList())
            File.Delete(old);
        foreach (var file in Directory.EnumerateFiles(from))
        {
            var copy = Path.Combine(to, Path.GetFileName(file));
            if (File.GetLastWriteTimeUtc(copy) != File.GetLastWriteTimeUtc(file))
                File.Copy(file, copy, overwrite: true);
        }
    }

    private static T Load<T>(string name) where T : StageObject
    {
        var request = Assets.Load(name, typeof(T));
        while (!request.IsDone)
            Tasks.Deliver();
        return (T)request.Result!;
    }

    private static void ShowFarm(SceneObject frame)
    {
        var picture = new RenderTexture(652, 380, 24, "farm");
        frame.FindDeep("Picture")!.Get<RawImage>()!.Source = picture;
        var eye = new SceneObject("Farm Camera").Add<Camera>();
        (eye.Target, eye.Clear, eye.FieldOfView) = (picture, CameraClear.Sky, 30);
        eye.Transform.Position = new Vector3(0, 3, -12);
        eye.Transform.LookAt(new Vector3(0, 1.3f, 0));
        foreach (var (name, x, z, turn) in new[] { ("windmill", 3f, 3f, 200f), ("cow", -2.6f, 1f, 140f), ("hen", 1f, -2f, 200f), ("farmer-girl", -0.6f, -1f, 180f) })
        {
            var thing = Load<Model>(name + ".model").Create();
            thing.Transform.Position = new Vector3(x, 0, z);
            thing.Transform.Euler = new Vector3(0, turn, 0);
        }
    }

    private static void FillMarket(SceneObject market)
    {
        var row = Load<Template>("row");
        var content = market.FindDeep("Content")!;
        for (var i = 1; i <= 5000; i++)
        {
            var thing = row.Create(content);
            thing.Name = $"Row {i}";
            thing.Child("Label")!.Get<Text>()!.Content = $"{i}. Sack of wheat";
            thing.Child("Price")!.Get<Text>()!.Content = $"{i % 37 * 5 + 10}";
        }
    }
}
