/*
 * Checks in a temporary folder that a refused write leaves the old secret unchanged.
 */
using Stage;

namespace Tests.Stage;

public sealed class PrivateFileTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("farm-test").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void A_secret_that_cannot_take_its_place_is_not_left_lying_about()
    {
        var file = Path.Combine(folder, "key");
        PrivateFile.Write(file, [1], overwrite: false);

        Assert.Throws<IOException>(() => PrivateFile.Write(file, [2], overwrite: false));

        // The folder lists only the first file, so the failed write has left no temporary copy
        // behind.
        Assert.Equal([file], Directory.GetFiles(folder));
        Assert.Equal([1], File.ReadAllBytes(file));
    }
}
