/*
 * Applies mod files to a small project in a temporary folder and compares the sources afterwards.
 * A mod file names a source file between separators, then gives blocks: a place to look for, the
 * lines to add and "#endregion". Most tests go through `Apply`; the last one runs the whole
 * program for its exit status.
 */
using VelmoraBuild;

namespace Tests.Patching;

/// <summary>Against a sample project of two source files.</summary>
public sealed class SourceModTests : IDisposable
{
    /// <summary>
    /// "launch {" stands in two lines, to show that the first is taken. Neither text ends with a
    /// line break, so adding below the last line is tried as well.
    /// </summary>
    private const string Controller = "#import <Screen.h>\n- (void)launch {\n}\n- (void)launch { again", Header = "@interface Farm\n@end";

    /// <summary>
    /// Ends with a separator because file names are simply appended to it.
    /// </summary>
    private readonly string project = Directory.CreateTempSubdirectory("farm-project-").FullName + Path.DirectorySeparatorChar;

    /// <summary>
    /// xUnit makes a new object for each case, so each begins with an unchanged project.
    /// </summary>
    public SourceModTests()
    {
        File.WriteAllText(project + "App.mm", Controller);
        File.WriteAllText(project + "App.h", Header);
    }

    public void Dispose() => Directory.Delete(project, recursive: true);

    /// <summary>
    /// The remark before the first file name, the "#region" line and the empty line must not reach
    /// the source. The second block needs no file name of its own. The Chinese character shows that
    /// the text's encoding survives.
    /// </summary>
    [Fact]
    public void Lines_go_below_the_first_line_that_holds_their_place()
    {
        var mod = Apply("a remark", Named("App.mm"), "#import", "#region AddContent", "#import \"Sdk.h\"", "", "#import \"Pay.h\"", "#endregion", "launch {", "  [Sdk start];", "#endregion",
            Named("App.h"), "@end", "// 完", "#endregion");

        Assert.Empty(mod.Problems);
        Assert.Equal(
            "#import <Screen.h>\n#import \"Sdk.h\"\n#import \"Pay.h\"\n- (void)launch {\n  [Sdk start];\n}\n- (void)launch { again",
            File.ReadAllText(project + "App.mm"));
        Assert.Equal(Header + "\n// 完\n", File.ReadAllText(project + "App.h"));
    }

    /// <summary>
    /// A sound block for App.h follows each bad one and must still go in, even after a block that
    /// lacks its "#endregion". With a place given twice, neither block is used.
    /// </summary>
    [Theory]
    [InlineData("App.mm", "is broken", "#import", "stray")]
    [InlineData("App.mm", "has no \"nowhere\"", "nowhere", "stray", "#endregion")]
    [InlineData("App.mm", "stands twice", "#import", "#endregion", "#import", "stray", "#endregion")]
    [InlineData("Gone.mm", "does not exist", "#import", "stray", "#endregion")]
    public void What_is_wrong_is_named_and_spoils_no_file(string file, string problem, params string[] block)
    {
        var mod = Apply([Named(file), .. block, Named("App.h"), "@interface", "- (void)pay;", "#endregion"]);

        Assert.Contains(problem, Assert.Single(mod.Problems));
        Assert.Equal(Controller, File.ReadAllText(project + "App.mm"));
        Assert.Equal("@interface Farm\n- (void)pay;\n@end", File.ReadAllText(project + "App.h"));
    }

    [Theory]
    [InlineData("App.h", 0)]
    [InlineData("Gone.h", 1)]
    public void The_program_ends_with_a_failure_when_a_block_could_not_go_in(string file, int status)
    {
        File.WriteAllLines(project + "pay.mod", [Named(file), "@interface", "- (void)pay;", "#endregion"]);

        // Calls the program's entry point in this process; the inner array is its command line,
        // the project and the mod file.
        var ended = typeof(XCSourceMod).Assembly.EntryPoint!.Invoke(null, [new[] { project, project + "pay.mod" }]);

        // The added line must be in App.h exactly when the status is 0.
        Assert.Equal((status, status == 0), ((int)ended!, File.ReadAllText(project + "App.h").Contains("pay")));
    }

    private static string Named(string file) => XCSourceMod.SEPARATOR + file + XCSourceMod.SEPARATOR;

    /// <summary>
    /// Hands back the mod after it has run, so that its problems can be read.
    /// </summary>
    private XCSourceMod Apply(params string[] lines)
    {
        File.WriteAllLines(project + "sdk.mod", lines);
        var mod = new XCSourceMod(project, project + "sdk.mod");
        mod.ApplySourceMod();
        return mod;
    }
}
