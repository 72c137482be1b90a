using Stage;
using Tests.Stage;

namespace Tests.Content;

[Collection("stage")]
public sealed class BadAssetTests : StageFixture
{
    /// <summary>Whatever is wrong with a file, its name and a reason are logged, and what can be seen has a stand-in.</summary>
    [Theory]
    [InlineData("torn.ttf", typeof(Font), true)]
    [InlineData("torn.ttc", typeof(Font), true)]
    [InlineData("torn.jpg", typeof(Texture), true)]
    [InlineData("torn.material", typeof(Material), true)]
    [InlineData("torn.shader", typeof(Shader), false)]
    [InlineData("torn.wav", typeof(SoundClip), false)]
    [InlineData("torn.ogg", typeof(SoundClip), false)]
    [InlineData("torn.mp3", typeof(SoundClip), false)]
    [InlineData("torn.model", typeof(Model), false)]
    [InlineData("torn.anim", typeof(AnimationClip), false)]
    public void A_damaged_file_of_any_kind_is_named(string file, Type type, bool hasStandIn)
    {
        byte[][] contents =
        [
            [], [0], [.. "ttcf"u8], [.. "RIFF\0\0\0\0WAVEdata"u8], [.. "OggS"u8, 1, 2, 3], [0xff, 0xfb, 0x90, 0],
            [.. Enumerable.Range(0, 300).Select(static i => (byte)(i * 37))],
        ];
        foreach (var content in contents)
        {
            Problems.Clear();
            var bundle = Loading.Open("farm.bundle", new BundleFile().With(file, content));
            var request = bundle.Load(Path.ChangeExtension(file, null) is var bare && bundle.Contains(bare) ? bare : file, type);

            Assert.Equal(hasStandIn, Loading.Wait(request) is not null);
            Assert.NotEmpty(Problems);
            Assert.All(Problems, problem => Assert.StartsWith($"farm.bundle/{file}", problem));
            bundle.Unload(withAssets: false);
        }
    }
}
