/*
 * Checks the text forms of the bundle map and the asset index: a written map reads back the same,
 * the first entry of a name wins, and damaged text is refused as a whole. A map line holds four
 * fields parted by colons, as in ui.bundle:ui_0f.bundle:90:abc, and the last may be empty.
 * ToString adds the bundle infos to these lines, and reading hands them to a callback.
 */
using BrixEngine.Implement;

namespace Tests.Core;

public class BundleMapTests
{
    /// <summary>
    /// One record has assets but no dependencies and the other the reverse, so a swapped or lost
    /// list shows up in Describe.
    /// </summary>
    private static readonly BrixBundleInfo[] infos =
    [
        new("shader.bundle", 120, ["a.shader", "b.shader"], false, []),
        new("ui.bundle", 90, [], true, ["shader.bundle", "fonts.bundle"]),
    ];

    [Fact]
    public void A_written_map_reads_back_the_same()
    {
        var map = new BrixBundleMap();
        map.AppendRead("ui.bundle:ui_0f.bundle:90:abc\nshader.bundle:shader_1e.bundle:120:\n");

        var copy = new BrixBundleMap();
        var read = new List<BrixBundleInfo>();
        copy.Read(map.ToString(infos), read.Add);

        Assert.Equal(["ui.bundle:ui_0f.bundle:90:abc", "shader.bundle:shader_1e.bundle:120:"], copy.BundleMap.Values.Select(item => item.ToString()));
        Assert.Equal(infos.Select(Describe), read.Select(Describe));
    }

    [Fact]
    public void The_first_entry_of_a_name_stays_also_when_another_map_is_added()
    {
        var map = new BrixBundleMap();
        // Mixes all three line ends, a blank line and a surplus fifth field; none of them may stop
        // the reading.
        map.Read("a:server.bundle:1:\r\n\r\na:twice.bundle:2:\rb:server.bundle:3::more\n");
        map.AppendRead("a:local.bundle:4:\nc:local.bundle:5:");

        Assert.Equal(["server.bundle", "server.bundle", "local.bundle"], map.BundleMap.Values.Select(item => item.FinalName));
    }

    [Fact]
    public void An_index_of_assets_may_have_blanks_between_its_fields()
    {
        var items = IndexMapItem.Read("hen.txt : farm.bundle : 120\r\n\nhay.png:ui.bundle:7");
        Assert.Equal(["hen.txt:farm.bundle:120", "hay.png:ui.bundle:7"], items.Select(item => item.ToString()));
        Assert.Throws<FormatException>(() => IndexMapItem.Read("hen.txt:farm.bundle"));
    }

    [Theory]
    [InlineData("a:b.bundle:1")]
    [InlineData("a:b.bundle:big:md5")]
    [InlineData("a:farms.db:1:")]
    [InlineData("a:../b.bundle:1:")]
    [InlineData("<html>not found</html>")]
    [InlineData("&BundleInfo%:***")]
    [InlineData("&BundleInfo%")]
    [InlineData("&BundleInfo%:AgAAAAFh")] // two records announced, one name there
    [InlineData("&BundleInfo%:////fw==")] // two thousand million records announced
    public void Of_a_damaged_map_nothing_is_used(string line)
    {
        var map = new BrixBundleMap();
        var read = new List<BrixBundleInfo>();
        var good = new BrixBundleMap().ToString(infos);

        // The damaged line comes last, after a valid entry and valid records. Adding entries while
        // still reading would therefore leave something behind and fail the two checks below.
        Assert.Throws<FormatException>(() => map.AppendRead("good:file.bundle:1:\n" + good + line, read.Add));

        Assert.Empty(map.BundleMap);
        Assert.Empty(read);
    }

    private static string Describe(BrixBundleInfo info) =>
        $"{info.Name} {info.Size} {info.CanForceRelease} [{string.Join(' ', info.Assets)}] [{string.Join(' ', info.Dependencies)}]";
}
