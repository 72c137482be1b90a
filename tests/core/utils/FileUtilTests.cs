/*
 * Tests copying, clearing and reading files in a temporary folder that is made for each test and
 * deleted afterwards.
 */
using Utils;

namespace Tests.Core;

public sealed class FileUtilTests : IDisposable
{
    private readonly string root = Directory.CreateTempSubdirectory("farm-files-").FullName;

    public FileUtilTests()
    {
        // Every file holds its own path as text, so after a copy its content tells where it came
        // from.
        foreach (var file in (string[])["from/a.txt", "from/a.txt.meta", "from/config.txt", "from/Open.mp4", "from/deep/er/b.txt", "to/a.txt", "to/own.txt"])
        {
            Directory.CreateDirectory(Path.GetDirectoryName(At(file))!);
            FileUtil.SaveText(file, At(file));
        }
    }

    public void Dispose() => Directory.Delete(root, recursive: true);

    [Theory]
    [InlineData(false, "Open.mp4 a.txt a.txt.meta config.txt deep/er/b.txt own.txt")]
    [InlineData(true, "Open.mp4 a.txt config.txt deep/er/b.txt own.txt")]
    public void A_copied_tree_goes_over_what_is_there(bool leavesOutRemarks, string files)
    {
        Action<string, string> copy = leavesOutRemarks ? FileUtil.CopyFolderToDestFolder : FileUtil.copyDirectory;

        copy(At("from"), At("to"));

        Assert.Equal(files, Files("to"));
        // to/a.txt was overwritten, to/own.txt survived, and reading a missing file gives an empty
        // string.
        Assert.Equal(["from/a.txt", "to/own.txt", ""], new[] { "to/a.txt", "to/own.txt", "to/none.txt" }.Select(file => FileUtil.ReadText(At(file))));
    }

    [Fact]
    public void A_cleared_folder_keeps_settings_films_and_what_lies_deeper()
    {
        FileUtil.ClearFolder(At("from"));

        // a.txt and its .meta go, while config.txt, Open.mp4 and the subfolder stay.
        Assert.Equal("Open.mp4 config.txt deep/er/b.txt", Files("from"));
    }

    private string At(string path) => Path.Combine(root, path);

    /// <summary>
    /// Ordinal order puts capitals first, so Open.mp4 leads in the expected lists.
    /// </summary>
    private string Files(string folder) => string.Join(' ', SysUtil.GetAll(At(folder)).Select(file => Path.GetRelativePath(At(folder), file)).Order(StringComparer.Ordinal));
}
