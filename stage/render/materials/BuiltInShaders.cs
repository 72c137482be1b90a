using System.Reflection;

namespace Stage;

/// <summary>The shaders that come with the stage.</summary>
internal static class BuiltInShaders
{
    private const string Folder = "shaders/";

    /// <summary>Stands in front of every stage of every shader: inputs, camera, and the helpers that all use.</summary>
    public static string Prelude { get; } = Read(Folder + "prelude.glsl");

    public static void Load()
    {
        foreach (var file in Assembly.GetExecutingAssembly().GetManifestResourceNames())
            if (file.StartsWith(Folder) && file.EndsWith(".shader"))
                Shader.Load(Read(file), file);
    }

    private static string Read(string file)
    {
        using var stream = Assembly.GetExecutingAssembly().GetManifestResourceStream(file)!;
        using var reader = new StreamReader(stream);
        return reader.ReadToEnd();
    }
}
