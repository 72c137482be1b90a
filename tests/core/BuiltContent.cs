/*
 * Copies the listed content into a temporary folder and runs the content builder on it when a test
 * first needs the result. The packaged path and the shader loading both go through one lazy value,
 * so later callers share the same folder, which is deleted when the process exits.
 */
using Builder;
using Stage;

namespace Tests.Core;

/// <summary>Parts of the game's own content, built once for all tests of a run.</summary>
internal static class BuiltContent
{
    /// <summary>
    /// Each entry is a file or a folder below the content folder. Entries must not overlap, because
    /// File.Copy throws when its target exists.
    /// </summary>
    private static readonly string[] parts =
    [
        "builtin/GlidepadJosystick.template", "builtin/joystick", "builtin/MotionBlurMask.svg", "builtin/tex",
        "builtin/WaterTransition.svg", "builtin/LightFaceHelp", "builtin/Weather", "builtin/MeshExplosion.template",
        "shader", "shared/shaders",
    ];

    /// <summary>
    /// If the build fails, Lazy keeps the exception and throws it again for later callers instead
    /// of building anew.
    /// </summary>
    private static readonly Lazy<string> folder = new(Build);

    /// <summary>The folder with the bundles as they are installed.</summary>
    public static string Packaged => Path.Combine(folder.Value, "packaged");

    /// <summary>Loads the shaders, as the start of the game does with their bundle.</summary>
    public static void LoadShaders()
    {
        // Single throws unless exactly one shader bundle was built.
        var bundle = Bundle.OpenNow(Directory.GetFiles(Path.Combine(folder.Value, "bundles"), "shader-*").Single());
        foreach (var asset in bundle.AssetNames)
            Assert.NotNull(bundle.LoadNow(asset, typeof(Shader)));
    }

    private static string Build()
    {
        var root = Directory.CreateTempSubdirectory("farm-test-content-").FullName;
        AppDomain.CurrentDomain.ProcessExit += (_, _) => Directory.Delete(root, recursive: true);
        foreach (var part in parts)
            Copy(Path.Combine(BuildOptions.FindContent(), part), Path.Combine(root, "content", part));

        var result = ContentBuilder.Build(new BuildOptions(Path.Combine(root, "content"), root) { ScriptAssembly = null });
        Assert.Empty(result.Errors);
        return root;
    }

    private static void Copy(string from, string to)
    {
        // File.Copy does not create missing folders.
        Directory.CreateDirectory(Path.GetDirectoryName(to)!);
        if (File.Exists(from))
        {
            File.Copy(from, to);
            return;
        }

        // A part that is neither file nor folder throws here, so a misspelt entry is noticed.
        foreach (var file in Directory.EnumerateFiles(from, "*", SearchOption.AllDirectories))
            Copy(file, Path.Combine(to, Path.GetRelativePath(from, file)));
    }
}
