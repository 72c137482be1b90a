using Builder;
using Stage;

namespace Tests.Playing;

/// <summary>The game as <c>./run</c> would start it.</summary>
internal static class BuiltGame
{
    /// <summary>The project's folder.</summary>
    public static string Root => Path.GetDirectoryName(BuildOptions.FindContent())!;

    /// <summary>The folder of the built content, brought up to date when it is first asked for.</summary>
    public static string Content => field ??= Build();

    /// <summary>Opens one of the built bundles, by the name of its folder in the content.</summary>
    public static Bundle OpenBundle(string name) => Bundle.OpenNow(Directory.GetFiles(Path.Combine(Content, "bundles"), name + "-*").Single());

    private static string Build()
    {
        var output = Path.Combine(Root, "out");
        var result = ContentBuilder.Build(new BuildOptions(Path.Combine(Root, "content"), output));
        return result.IsGood ? output : throw new PlayException("the content has errors: " + string.Join('\n', result.Errors));
    }
}
