using System.Numerics;
using Builder;
using Stage;
using Tests.Playing;

namespace Tests.Gallery;

/// <summary>The pages of the gallery, with what they need of the game's content.</summary>
internal static class GalleryContent
{
    /// <summary>Builds a page as the game's content is built, and opens it.</summary>
    /// <param name="page">The name of the page, which has a folder of its own for what is built.</param>
    /// <param name="bundles">The bundles that it needs, or folders of them, seen from the game's content.</param>
    public static void Open(string page, params string[] bundles)
    {
        var (content, folder) = (BuildOptions.FindContent(), Path.Combine(AppContext.BaseDirectory, "gallery", page));
        var (source, built) = (Path.Combine(folder, "content"), Path.Combine(folder, "built"));
        foreach (var bundle in (string[])["shared", .. bundles])
            Mirror(Path.Combine(content, bundle), Path.Combine(source, bundle.StartsWith("..", StringComparison.Ordinal) ? Path.GetFileName(bundle) : bundle));
        var result = ContentBuilder.Build(new BuildOptions(source, built) { ScriptAssembly = null });
        result.Errors.ToList().ForEach(Log.Error);
        if (result.Errors.Count > 0)
            throw new PlayException($"{page} cannot be built");

        Folders.Packaged = Path.Combine(built, "packaged");
        foreach (var bundle in Directory.EnumerateFiles(Path.Combine(built, "bundles")).Where(static file => !Path.GetFileName(file).StartsWith("builtin", StringComparison.Ordinal)))
            Bundle.OpenNow(bundle);
    }

    /// <summary>Shows a page under a camera of its own.</summary>
    public static SceneObject Show(string template)
    {
        var camera = new SceneObject("UI Camera").Add<Camera>();
        (camera.IsOrthographic, camera.OrthographicSize, camera.CullingMask, camera.Order) = (true, Screen.Size.Y / 2, 1 << LayerDef.UI, 10);
        camera.Transform.Position = new Vector3(0, 0, -500);
        var page = Load<Template>(template).Create();
        var canvas = page.Get<Canvas>()!;
        (canvas.Camera, canvas.PlaneDistance) = (camera, 500);
        return page;
    }

    public static T Load<T>(string name) where T : StageObject
    {
        var request = Assets.Load(name, typeof(T));
        while (!request.IsDone)
            Tasks.Deliver();
        return (T)request.Result!;
    }

    private static void Mirror(string from, string to)
    {
        Directory.CreateDirectory(to);
        foreach (var old in Directory.GetFiles(to, "*", SearchOption.AllDirectories))
            if (!File.Exists(Path.Combine(from, Path.GetRelativePath(to, old))))
                File.Delete(old);
        foreach (var file in Directory.EnumerateFiles(from, "*", SearchOption.AllDirectories))
        {
            var copy = Path.Combine(to, Path.GetRelativePath(from, file));
            if (File.GetLastWriteTimeUtc(copy) == File.GetLastWriteTimeUtc(file))
                continue;
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(file, copy, overwrite: true);
        }
    }
}
