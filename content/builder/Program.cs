using System.Diagnostics;
using Builder;

if (args is not [var output, .. var rest] || rest is not ([] or ["--content", _]))
{
    Console.Error.WriteLine("Builds the game's content.\n\n    builder OUTPUT [--content FOLDER]");
    return 2;
}

var clock = Stopwatch.StartNew();
var result = ContentBuilder.Build(new BuildOptions(rest is [_, var content] ? content : BuildOptions.FindContent(), output));
foreach (var warning in result.Warnings)
    Console.WriteLine($"warning: {warning}");
foreach (var error in result.Errors)
    Console.Error.WriteLine($"error: {error}");
Console.WriteLine(result.IsGood
    ? $"content {result.Version}: {(result.Built.Count == 0 ? "up to date" : "built " + string.Join(", ", result.Built))} ({clock.Elapsed.TotalSeconds:0.0} s)"
    : $"{result.Errors.Count} errors: nothing was changed");
return result.IsGood ? 0 : 1;
