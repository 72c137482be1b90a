/*
 * Checks how HeadMod downloads, stores, shares and frees the portraits of players. A small web
 * server on the test's data folder offers good, broken and oversized pictures, and a gate holds
 * some answers back until a test opens it, which fixes the order of events. Face paints a picture
 * in one shade, often the player's number, and ShadeOf reads it back, so a test can tell whose
 * picture an image shows. Downloads finish while Await runs frames, so results are checked after
 * it.
 */
using BrixGame;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Peers;
using Stage;

namespace Tests.Pages;

[Collection("stage")]
public sealed class PortraitTests : PagesFixture
{
    /// <summary>A GIF of one pixel with two frames.</summary>
    private const string RedThenBlue = "47494638396101000100800000" + "C800000000C8" + "2C0000000001000100000202440100" + "2C00000000010001000002024C0100" + "3B";

    private readonly ContentServer web;
    /// <summary>
    /// Without this option, SetResult could run the waiting requests on the test's own thread.
    /// </summary>
    private readonly TaskCompletionSource gate = new(TaskCreationOptions.RunContinuationsAsynchronously);
    /// <summary>
    /// Patience is long so that a slow machine does not fail a download; the test with the endless
    /// answer shortens it.
    /// </summary>
    private readonly HeadMod heads = new() { Patience = 120 };
    /// <summary>
    /// Requests raise this on the server's threads, hence the interlocked increment and the
    /// volatile read.
    /// </summary>
    private int asked;

    /// <summary>
    /// A constructor cannot await, so it blocks until the server has started.
    /// </summary>
    public PortraitTests() => web = ContentServer.Start(Folders.Data, addRoutes: routes =>
    {
        routes.MapGet("/face/{shade}", (byte shade) => Results.Bytes(Face(shade)));
        routes.MapGet("/held/{shade}", Hold);
        routes.MapGet("/page", static () => "<html>Sorry</html>");
        // A real picture without its last 60 bytes, so it begins well and then breaks off.
        routes.MapGet("/cut", static () => Results.Bytes(Face(7, 200)[..^60]));
        // A valid picture followed by 6 MiB of zeros: its size in bytes, not its content, is what
        // must get it refused.
        routes.MapGet("/heavy", static () => Results.Bytes((byte[])[.. Face(7), .. new byte[6 << 20]]));
        routes.MapGet("/large", static () => Results.Bytes(Face(7, 1080)));
        routes.MapGet("/huge", static () => Results.Bytes(Face(7, 2100)));
        routes.MapGet("/moving", static () => Results.Bytes(Convert.FromHexString(RedThenBlue)));
        routes.MapGet("/slow", Dribble);
    }).Result;

    public override void Dispose()
    {
        // The downloads end before their server does, and both end before the base class deletes
        // the folder.
        heads.Dispose();
        web.DisposeAsync().AsTask().Wait();
        base.Dispose();
    }

    [Fact]
    public void Thirty_faces_come_eleven_at_a_time_and_in_the_next_run_from_the_disk()
    {
        var images = Ask(heads);
        // None of the requests can finish while the gate is shut, so the count stands still at the
        // number let through at once.
        Await(() => Volatile.Read(ref asked) >= 11);
        Assert.Equal(11, heads.curWWWCount);
        gate.SetResult();
        Await(() => images.Select(ShadeOf).SequenceEqual(Enumerable.Range(0, 30)));

        // A new HeadMod has nothing in memory. That the server was still asked just 30 times shows
        // that the second round came from the disk.
        images = Ask(new HeadMod());
        Await(() => images.Select(ShadeOf).SequenceEqual(Enumerable.Range(0, 30)));
        Assert.Equal(30, asked);

        List<GameImage> Ask(HeadMod run) => [.. Enumerable.Range(0, 30).Select(player =>
        {
            var image = NewImage();
            run.GetPlayerHead(1, $"{player}", $"{web.Address}held/{player}", image);
            return image;
        })];
    }

    /// <summary>
    /// "missing" has no route and gets an error answer, while "file" points to a perfectly good
    /// picture on the local disk, which must not be used either.
    /// </summary>
    [Theory]
    [InlineData("missing")]
    [InlineData("page")]
    [InlineData("cut")]
    [InlineData("heavy")]
    [InlineData("huge")]
    [InlineData("slow")]
    [InlineData("file")]
    public void What_is_no_decent_picture_ends_in_the_first_portrait_and_everybody_hears_it(string kind)
    {
        var file = Path.Combine(Folders.Data, "private.png");
        File.WriteAllBytes(file, Face(7));
        var (url, image, answers) = (kind == "file" ? "file:///" + file : web.Address + kind, NewImage(), new List<HeadInfo?>());
        // Another portrait goes in first, so that portrait-1 at the end must come from the failed
        // download.
        heads.GetPlayerHead(5, image);
        heads.Patience = kind == "slow" ? 0.5f : 120;

        // Three requests for one address overlap; both callbacks must hear null, and the image
        // between them falls back.
        heads.GetPlayerHead("1", url, answers.Add);
        heads.GetPlayerHead(1, "1", url, image);
        heads.GetPlayerHead("1", url, answers.Add);
        Await(() => answers.Count == 2);

        Assert.Equal([null, null], answers);
        Assert.Equal("portrait-1.png", image.Texture!.Name);
        Assert.False(File.Exists(HeadMod.GetSDCardFileFullPath("1", url)));
    }

    [Fact]
    public void A_late_picture_stays_off_a_row_that_shows_somebody_else_by_now()
    {
        var (withPicture, withPortrait, late) = (NewImage(), NewImage(), (HeadInfo?)null);
        // Both images first wait for the held picture and are then given to other players. The
        // callback also waits for it and so tells when the late picture has arrived.
        heads.GetPlayerHead(1, "1", web.Address + "held/1", withPicture);
        heads.GetPlayerHead(1, "1", web.Address + "held/1", withPortrait);
        heads.GetPlayerHead("1", web.Address + "held/1", head => late = head);
        heads.GetPlayerHead(1, "2", web.Address + "face/2", withPicture);
        // With 4 in place of 1, the built-in portrait is shown and the address does not matter.
        heads.GetPlayerHead(4, "3", web.Address + "face/3", withPortrait);
        Await(() => ShadeOf(withPicture) == 2);

        gate.SetResult();
        Await(() => late is not null);

        Assert.Equal((2, "portrait-4.png"), (ShadeOf(withPicture), withPortrait.Texture!.Name));
    }

    [Fact]
    public void A_new_address_replaces_the_picture_which_is_freed_once_nobody_shows_it()
    {
        var (first, second) = (NewImage(), NewImage());
        heads.GetPlayerHead("1", web.Address + "face/1", first);
        // Same player, other address: the gate holds the new picture back until the first image
        // has surely shown the old one.
        heads.GetPlayerHead("1", web.Address + "held/2", second);
        Await(() => ShadeOf(first) == 1);
        gate.SetResult();
        Await(() => ShadeOf(second) == 2);
        // The texture itself is kept, because its truth value tells whether it has been freed,
        // even after the image has moved on.
        var old = first.Texture!.Texture;
        Assert.True(old);

        // Now nobody shows the old texture, so CheckCacheNum may free it.
        heads.GetPlayerHead("1", web.Address + "held/2", first);
        Assert.Same(second.Texture, first.Texture);
        heads.CheckCacheNum();
        Assert.False(old);
    }

    [Fact]
    public void A_full_cache_frees_all_but_what_is_shown_and_a_full_folder_goes_at_the_end()
    {
        var (image, known) = (NewImage(), new List<HeadInfo?>());
        heads.GetPlayerHead("0", web.Address + "face/0", image);
        for (var player = 0; player < 50; player++)
            heads.GetPlayerHead($"{player}", $"{web.Address}face/{player}", known.Add);
        Await(() => known.Count == 50);

        heads.CheckCacheNum();
        // Single demands that just one of the 50 heads still has its texture, the one the image is
        // showing.
        Assert.Same(image.Texture!.Texture, known.Single(static head => head!.Text2d is not null)!.Text2d);

        // One file of 11 MiB overfills the folder, which Dispose then removes. The fixture
        // disposes heads once more, so a second call must do no harm.
        HeadMod.SaveFBHeadImageToSDCard("", "large", new byte[11 << 20]);
        heads.Dispose();
        Assert.False(Directory.Exists(HeadMod.WritePath + "FBImage"));
    }

    [Fact]
    public void A_moving_picture_shows_its_first_frame()
    {
        var image = NewImage();

        heads.GetPlayerHead("1", web.Address + "moving", image);
        Await(() => ShadeOf(image) >= 0);

        Assert.Equal(0xC8, ShadeOf(image));
    }

    [Fact]
    public void A_large_picture_is_made_smaller()
    {
        var image = NewImage();

        heads.GetPlayerHead("1", web.Address + "large", image);
        Await(() => ShadeOf(image) >= 0);

        // The side of 1080 comes down to 1024, while the 2100 of "huge" above is refused outright.
        Assert.Equal((7, 1024, 1024), (ShadeOf(image), image.Texture!.Texture.Width, image.Texture.Texture.Height));
    }

    /// <summary>
    /// The addresses differ in one letter outside ASCII; a name that dropped such letters would let
    /// two pictures share a file.
    /// </summary>
    [Fact]
    public void Addresses_in_other_letters_have_files_of_their_own() =>
        Assert.NotEqual(HeadMod.GetFileName("1", "http://a/猫.png"), HeadMod.GetFileName("1", "http://a/狗.png"));

    [Fact]
    public void A_damaged_file_is_downloaded_again()
    {
        var (url, image) = (web.Address + "face/9", NewImage());
        // Three bytes that are no picture lie where the cached file belongs. The download must
        // replace them, which the file's format proves at the end.
        HeadMod.SaveFBHeadImageToSDCard("1", url, [1, 2, 3]);

        heads.GetPlayerHead("1", url, image);
        Await(() => ShadeOf(image) == 9);

        Assert.Equal(ImageFormat.Png, HeadMod.GetImageType(File.ReadAllBytes(HeadMod.GetSDCardFileFullPath("1", url))));
    }

    /// <summary>
    /// Four bytes make a pixel, and each fourth is the opaque alpha; a side of 4 gives 64 bytes.
    /// </summary>
    private static byte[] Face(byte shade, int side = 4) =>
        Pictures.EncodePng([.. Enumerable.Range(0, side * side * 4).Select(i => i % 4 == 3 ? (byte)255 : shade)], side, side);

    /// <summary>
    /// Gives -1 while no downloaded picture is shown, so waiting for 0 or more means waiting for
    /// the download.
    /// </summary>
    private static int ShadeOf(GameImage image) => image.Texture?.Texture is { Name: "portrait" } picture ? picture.Pixels![0] : -1;

    private static GameImage NewImage() => GameUIComponent.Make<GameImage>(new SceneObject("face", rect: true).Add<LazyLoadImage>().SceneObject, null, null)!;

    /// <summary>
    /// Sends a byte every 20 milliseconds until the client hangs up, so the answer never ends by
    /// itself.
    /// </summary>
    private static async Task Dribble(HttpResponse response)
    {
        while (!response.HttpContext.RequestAborted.IsCancellationRequested)
        {
            await response.Body.WriteAsync(new byte[1]);
            await Task.Delay(20);
        }
    }

    private async Task<IResult> Hold(byte shade)
    {
        Interlocked.Increment(ref asked);
        await gate.Task;
        return Results.Bytes(Face(shade));
    }
}
