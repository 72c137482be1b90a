/*
 * Runs the content builder from the command line and ends with 0 for success, 1 for a failed build
 * or 2 for arguments that fit no form. The switch picks a contact sheet or a build. A build passes
 * through Build, which turns file and access failures into a message, to Report, which runs
 * ContentBuilder and prints the outcome.
 */
using System.Diagnostics;
using Builder;
using Builder.Sprites;

switch (args)
{
    // Stands first because "look --content X" would also fit the build form below. Without a
    // filter the empty string is passed.
    case ["look", var folder, var picture, .. var filter]:
        File.WriteAllBytes(picture, ContactSheet.Make(BuildOptions.FindContent(), folder, filter.FirstOrDefault("")));
        return 0;
    // The guard sends a lone option such as --help to the usage text.
    case [var output] when !output.StartsWith('-'):
        return Build(new BuildOptions(BuildOptions.FindContent(), output));
    case [var output, "--content", var content]:
        return Build(new BuildOptions(content, output));
    default:
        Console.Error.WriteLine("""
            Builds the game's content.

                builder OUTPUT [--content FOLDER]       makes what has changed since the last time
                builder look FOLDER PICTURE [PART]      draws the sprites of a bundle side by side, or those with a part in their names
            """);
        return 2;
}

static int Build(BuildOptions options)
{
    try
    {
        return Report(options);
    }
    catch (Exception e) when (CauseOf(e) is IOException or UnauthorizedAccessException)
    {
        Console.Error.WriteLine($"The game's content cannot be built: {CauseOf(e).Message}");
        return 1;
    }
}

// Many parts are made at once, and one reason may stop several.
static Exception CauseOf(Exception e) => e is AggregateException all ? all.Flatten().InnerExceptions[0] : e;

static int Report(BuildOptions options)
{
    // Also read by the progress line, which stays silent until two seconds have passed on it.
    var clock = Stopwatch.StartNew();
    var result = ContentBuilder.Build(options with { Progress = new ProgressLine(clock).Show });
    foreach (var warning in result.Warnings)
        Console.WriteLine($"warning: {warning}");
    // Mistakes in the content arrive here as results, not as exceptions.
    foreach (var error in result.Errors)
        Console.Error.WriteLine($"error: {error}");
    Console.WriteLine(result.IsGood
        ? $"content {result.Version}: {(result.Built.Count == 0 ? "up to date" : "built " + string.Join(", ", result.Built))} ({clock.Elapsed.TotalSeconds:0.0} s)"
        : $"{result.Errors.Count} {(result.Errors.Count == 1 ? "error" : "errors")}: nothing was changed");
    return result.IsGood ? 0 : 1;
}
