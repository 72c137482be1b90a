using Builder;

namespace Tests.Playing;

/// <summary>The game as <c>./run</c> would start it.</summary>
internal static class BuiltGame
{
    /// <summary>The project's folder.</summary>
    public static string Root
    {
        get
        {
            var at = AppContext.BaseDirectory;
            while (!File.Exists(Path.Combine(at, "Farm.slnx")))
                at = Path.GetDirectoryName(at) ?? throw new DirectoryNotFoundException("the tests run outside of the project");
            return at;
        }
    }

    /// <summary>The folder of the built content, brought up to date when it is first asked for.</summary>
    public static string Content => field ??= Build();

    private static string Build()
    {
        var output = Path.Combine(Root, "out");
        var result = ContentBuilder.Build(new BuildOptions(Path.Combine(Root, "content"), output));
        return result.IsGood ? output : throw new PlayException("the content has errors: " + string.Join('\n', result.Errors));
    }
}
