/*
 * Turns a film script into layers and renders them frame by frame for Mp4Writer. Plan is the way
 * in: the constructor parses the whole script at once, so mistakes in it surface while planning,
 * whereas Draw runs only when the returned part calls it. Draw makes the frames in parallel
 * through DrawFrame, which takes each layer's pose from Pose.At and paints in script order. The
 * frames share the layers and their images, so DrawFrame must not change them.
 */
using System.Text;
using Builder.Bundles;
using Builder.Fonts;
using Builder.Sprites;
using SkiaSharp;

namespace Builder.Films;

/// <summary>Draws a film from pictures of the game that move over each other.</summary>
/// <remarks>
/// A ".film" begins with <c>film WIDTH HEIGHT SECONDS RATE</c>. Every other line is a layer, the last one on top: <c>picture FILE</c> or
/// <c>title FONT SIZE WORDS</c>, with its poses behind commas (see <see cref="Pose"/>). One that is indented moves and fades with the one above it.
/// </remarks>
internal sealed class FilmCompiler
{
    public const string Extension = ".film";

    private const int Quality = 82;
    /// <summary>
    /// An index into the collection that FontSource makes, which has the regular face first; a font
    /// record without that one would shift it.
    /// </summary>
    private const int BoldFace = 1;

    private static readonly SKColor cream = new(0xfffffaf0), brown = new(0xff5a3a22);
    private static readonly SKSamplingOptions smooth = new(SKFilterMode.Linear, SKMipmapMode.Linear);

    private readonly int width, height, rate;
    private readonly float seconds;
    private readonly List<Layer> layers = [];

    private FilmCompiler(SourceFile file, IReadOnlyList<SourceFile> all, Artist artist)
    {
        var lines = SourceLine.ReadAll(Encoding.UTF8.GetString(file.Bytes), file.Place);
        if (lines is not [var first, ..] || !first.Take("film"))
            throw new ContentException(file.Place, 1, "a film begins with \"film WIDTH HEIGHT SECONDS RATE\"");

        (width, height, seconds, rate) = ((int)first.Value("the width"), (int)first.Value("the height"), first.Value("the length"), (int)first.Value("the rate"));
        first.End();
        foreach (var line in lines.Skip(1))
            layers.Add(ReadLayer(line, all, artist));
    }

    /// <summary>The film's MP4 file, which is drawn when it is asked for.</summary>
    public static BundlePart Plan(SourceFile file, IReadOnlyList<SourceFile> all, Artist artist)
    {
        var film = new FilmCompiler(file, all, artist);
        // Covers the script, the artist's key and each layer's own file, so an edited picture
        // changes the key though the script stays the same.
        var key = Hashing.Of([file.Hash, artist.SharedKey, .. film.layers.Select(static layer => layer.Source.Hash)]);
        return new BundlePart(Path.ChangeExtension(file.Inside, ".mp4"), key, film.Draw) { IsSlow = true };
    }

    private static Layer ReadLayer(SourceLine line, IReadOnlyList<SourceFile> all, Artist artist)
    {
        var isTitle = line.Take("title");
        if (!isTitle && !line.Take("picture"))
            throw line.Problem("a layer is a \"picture\" or a \"title\"");

        var place = line.Word("the file");
        var source = all.FirstOrDefault(file => file.Place == place) ?? throw line.Problem($"there is no file \"{place}\"");
        var (size, words) = isTitle ? (line.Value("the size"), line.Word("the title")) : (0, "");
        var poses = new List<Pose>();
        // Each pose starts from the one before it, the first from the defaults: after "0 at 10 20,
        // 2 alpha 0" the layer still stands at 10, 20 in second 2. Pose.At relies on seconds that
        // ascend.
        while (line.NextGroup())
            poses.Add((poses.LastOrDefault() ?? new Pose(0)).Next(line));
        line.End();
        if (poses.Count == 0)
            throw line.Problem("a layer needs a pose");

        // Lazy runs its function once even when several frames ask at the same moment.
        return new Layer(source, new(() => isTitle ? Title(source, size, words) : ImageOf(artist.Draw(source))), poses, IsChild: line.Indent > 0);
    }

    private static SKImage ImageOf(SpritePicture picture) =>
        SKImage.FromPixelCopy(new SKImageInfo(picture.Width, picture.Height, SKColorType.Rgba8888, SKAlphaType.Premul), picture.Pixels);

    /// <summary>Bold and edged, as the game's name stands on the loading screen.</summary>
    private static SKImage Title(SourceFile letters, float size, string words)
    {
        using var face = SKTypeface.FromData(SKData.CreateCopy(FontSource.Make(letters, [.. words.Select(static letter => (int)letter)])), BoldFace);
        using var font = new SKFont(face, size);
        // Leaves a quarter of the size free on either side for the edge: at size 90 that is 22.5
        // pixels, of which the stroke of 10 needs 5.
        using var surface = SKSurface.Create(new SKImageInfo((int)(font.MeasureText(words) + size / 2), (int)(size * 1.6f)));
        using var edge = new SKPaint { Color = brown, IsAntialias = true, Style = SKPaintStyle.StrokeAndFill, StrokeWidth = size / 9, StrokeJoin = SKStrokeJoin.Round };
        using var fill = new SKPaint { Color = cream, IsAntialias = true };
        // The first edge lies 0.04 of the size lower and thickens the rim below; the fill comes
        // last, or the edges would cover it.
        surface.Canvas.DrawText(words, size / 4, size * 1.16f, SKTextAlign.Left, font, edge);
        surface.Canvas.DrawText(words, size / 4, size * 1.12f, SKTextAlign.Left, font, edge);
        surface.Canvas.DrawText(words, size / 4, size * 1.12f, SKTextAlign.Left, font, fill);
        return surface.Snapshot();
    }

    /// <summary>
    /// A part of a frame at the end is dropped: 2.5 seconds at 25 give 62 frames. AsOrdered keeps
    /// them in film order.
    /// </summary>
    private byte[] Draw() => Mp4Writer.Write([.. ParallelEnumerable.Range(0, (int)(seconds * rate)).AsOrdered().Select(DrawFrame)], width, height, rate);

    private byte[] DrawFrame(int index)
    {
        using var surface = SKSurface.Create(new SKImageInfo(width, height));
        using var paint = new SKPaint();
        var canvas = surface.Canvas;
        canvas.Clear(SKColors.Black);
        var (middle, parent) = (SKMatrix.CreateTranslation(width / 2f, height / 2f), (Place: SKMatrix.Identity, Alpha: 1f));
        foreach (var layer in layers)
        {
            var pose = Pose.At((float)index / rate, layer.Poses);
            var (outer, outerAlpha) = layer.IsChild ? parent : (middle, 1);
            // Read from the right: the image is turned, scaled, moved, then placed by the outer
            // matrix, so a child at x 10 under a parent of scale 2 lands 20 pixels away. Y and
            // turn are negated because the canvas counts y downwards.
            var place = outer.PreConcat(SKMatrix.CreateScaleTranslation(pose.Scale, pose.Scale, pose.X, -pose.Y)).PreConcat(SKMatrix.CreateRotationDegrees(-pose.Turn));
            // Only an unindented layer becomes the parent, so successive indented ones all hang on
            // the same layer, not on each other.
            if (!layer.IsChild)
                parent = (place, pose.Alpha);

            var image = layer.Image.Value;
            paint.ColorF = new SKColorF(1, 1, 1, pose.Alpha * outerAlpha);
            canvas.SetMatrix(place);
            // Centred on the origin, so that the image turns and scales about its middle.
            canvas.DrawImage(image, -image.Width / 2f, -image.Height / 2f, smooth, paint);
        }

        using var frame = surface.Snapshot();
        using var jpeg = frame.Encode(SKEncodedImageFormat.Jpeg, Quality);
        return jpeg.ToArray();
    }

    private sealed record Layer(SourceFile Source, Lazy<SKImage> Image, List<Pose> Poses, bool IsChild);
}
