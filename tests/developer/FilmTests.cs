using System.Text;
using BrixGame;
using Builder.Films;
using SkiaSharp;
using Stage;
using Tests.Stage;

namespace Tests.Developer;

[Collection("stage")]
public sealed class FilmTests : PictureFixture
{
    private readonly string usual = Folders.Packaged;

    /// <summary>Red, green and blue, half a second each, in a square.</summary>
    private readonly byte[] film = Mp4Writer.Write([Jpeg(SKColors.Red), Jpeg(SKColors.Lime), Jpeg(SKColors.Blue)], 16, 16, rate: 2);

    private readonly List<int> ends = [];

    public FilmTests()
    {
        Folders.Packaged = Directory.CreateTempSubdirectory("farm-film-").FullName;
        VideoPlayer.OnMovieEnd = () => ends.Add(Time.FrameCount);
        MakeCamera().Background = Color.White;
    }

    private static string FilePath => Path.Combine(Folders.Packaged, "Open.mp4");

    private static string Middle => Convert.FromHexString(ColorAt(0, 0)) switch
    {
        [> 200, > 200, > 200] => "game",
        [> 200, _, _] => "red",
        [_, > 200, _] => "green",
        [_, _, > 200] => "blue",
        _ => "black",
    };

    public override void Dispose()
    {
        Directory.Delete(Folders.Packaged, recursive: true);
        (Folders.Packaged, VideoPlayer.OnMovieEnd) = (usual, null);
        base.Dispose();
    }

    [Fact]
    public void The_film_follows_the_real_time_and_its_end_is_told_two_frames_later()
    {
        File.WriteAllBytes(FilePath, film);
        Time.Scale = 0;
        var player = new SceneObject("player").Add<VideoPlayer>();
        Frames();
        Assert.Equal("000000", ColorAt(0, 3));
        var (seen, lastFrame) = (new List<string>(), 0);
        for (; Middle != "game" && seen.Count < 100; Frames())
        {
            seen.Add(Middle);
            lastFrame = Time.FrameCount;
        }

        Frames(5);
        Assert.Equal(["red", "green", "blue"], seen.Distinct());
        Assert.InRange(seen.Count, 44, 46);
        Assert.Equal([lastFrame + 2], ends);
        Assert.False(player);
        Assert.Empty(Problems);
    }

    [Fact]
    public void A_stopped_player_tells_the_end_once_and_leaves_the_film_alone()
    {
        File.WriteAllBytes(FilePath, film);
        var player = new SceneObject("player").Add<VideoPlayer>();
        Frames(2);
        player.stopVideo();
        Frames(20);
        Assert.Equal(("green", 1), (Middle, ends.Count));
        Frames(30);
        Assert.Equal(("game", 1), (Middle, ends.Count));
    }

    [Theory]
    [InlineData("missing", "is missing")]
    [InlineData("empty", "is damaged")]
    [InlineData("cut off", "is damaged")]
    [InlineData("other codec", "\"avc1\"")]
    [InlineData("bad frame", "frame 1")]
    public void A_film_that_cannot_be_shown_is_named_and_the_game_goes_on(string fault, string complaint)
    {
        if (fault != "missing")
        {
            File.WriteAllBytes(FilePath, fault switch
            {
                "empty" => [],
                "cut off" => film[..^20],
                "other codec" => Encoding.Latin1.GetBytes(Encoding.Latin1.GetString(film).Replace("jpeg", "avc1")),
                _ => Mp4Writer.Write([Jpeg(SKColors.Red), [1, 2, 3]], 16, 16, rate: 2),
            });
        }

        new SceneObject("player").Add<VideoPlayer>();
        Frames(20);
        Assert.Equal(("game", 1), (Middle, ends.Count));
        Assert.Matches($"Open.mp4.*{complaint}", Assert.Single(Problems));
    }

    [Fact]
    public void No_damaged_byte_does_more_than_get_the_file_refused()
    {
        foreach (var value in (byte[])[0, 0x7f, 0xff])
        {
            for (var at = 0; at < film.Length; at++)
            {
                var damaged = (byte[])film.Clone();
                damaged[at] = value;
                var failure = Record.Exception(() =>
                {
                    var read = FilmFile.Read(damaged);
                    for (var frame = 0; frame < read.FrameCount; frame++)
                        read.Frame(frame);
                });
                Assert.True(failure is null or InvalidDataException, $"{value} at {at}: {failure}");
            }
        }
    }

    private static byte[] Jpeg(SKColor color)
    {
        using var bitmap = new SKBitmap(16, 16);
        bitmap.Erase(color);
        return bitmap.Encode(SKEncodedImageFormat.Jpeg, 90).ToArray();
    }
}
