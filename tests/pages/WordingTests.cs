/*
 * Gathers the texts of the players' screens from the content's templates and checks that the
 * translation table has a row for each. Templates are expanded first, so that words from templates
 * they use count too, then made translatable, which is what puts the texts where `WordsOf` looks
 * for them. What is missing is reported with its place.
 */
using BrixGame;
using Builder;
using Builder.Bundles;
using Stage;

namespace Tests.Pages;

public sealed class WordingTests
{
    [Fact]
    public void Everything_that_the_players_screens_say_has_a_translation()
    {
        var content = BuildOptions.FindContent();
        var rows = File.ReadAllText(Path.Combine(content, "game_conf", "texts", "templates.csv"));
        // Templates are known by file name alone, so two of the same name in different folders
        // make this throw.
        var files = Directory.EnumerateFiles(content, "*.template", SearchOption.AllDirectories)
            .Where(static file => !file.Contains("builder"))
            .ToDictionary(static file => Path.GetFileNameWithoutExtension(file));
        var expander = new TemplateExpander(name => Read(files[name]), []);

        // The developers' screens speak English alone.
        var words = files
            .Where(static file => file.Key == LoadingScreen.Template || (file.Value.Contains($"{Path.DirectorySeparatorChar}ui-") && !file.Value.Contains("ui-console")))
            .SelectMany(file => WordsOf(Wording.MakeTranslatable(expander.Expand(Read(file.Value))))).ToList();

        // Guards against an empty search: had no words been found, nothing would be untranslated
        // and the test would pass.
        Assert.Contains(words, static word => word.Text == "Deliver");
        // The text must fill the first column, plain or in quotes. The line break before it keeps
        // a match inside another row from counting.
        var untranslated = words.Where(word => !rows.Contains($"\n{word.Text},") && !rows.Contains($"\n\"{word.Text}\",")).Select(word => $"{word.Place}: {word.Text}").Distinct().ToList();
        Assert.True(untranslated.Count == 0, string.Join('\n', untranslated));
    }

    private static DataNode Read(string file) => DataNode.Parse(File.ReadAllText(file), file);

    /// <summary>
    /// Goes down through all children; a node without any counts as having none. Its own text comes
    /// after theirs.
    /// </summary>
    private static IEnumerable<DataNode> WordsOf(DataNode thing)
    {
        var below = (thing["children"]?.Items ?? []).SelectMany(WordsOf);
        return (thing["LazyLoadText"]?[""] ?? thing["LazyLoadText"]?["Content"]) is { } text ? below.Append(text) : below;
    }
}
