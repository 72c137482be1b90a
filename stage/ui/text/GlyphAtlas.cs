using SkiaSharp;

namespace Stage;

/// <summary>One texture with the pictures of all glyphs in use. When it is full it starts anew, and larger if it has filled up quickly.</summary>
internal static class GlyphAtlas
{
    private const int StartSize = 512, MaxSize = 4096;

    /// <summary>An atlas that took more frames than these to fill up is large enough: most of its glyphs are long out of use.</summary>
    private const int QuickFilling = 1800;

    private static readonly Dictionary<GlyphKey, GlyphPicture> pictures = [];
    private static int shelfX, shelfY, shelfHeight;
    private static long openedAt;

    static GlyphAtlas() => Open(StartSize);

    /// <summary>White glyphs on nothing.</summary>
    public static Texture Texture { get; private set; } = null!;

    /// <summary>Grows when the glyphs have moved, so that texts have to be filled anew.</summary>
    public static int Version { get; private set; }

    public static int Size => Texture.Width;

    public static GlyphPicture Find(in GlyphKey key)
    {
        if (pictures.TryGetValue(key, out var picture))
            return picture;
        return pictures[key] = Draw(key);
    }

    private static GlyphPicture Draw(in GlyphKey key)
    {
        using var outline = key.Font.Outline(key.Id, key.Size / 64f);
        if (outline is null || outline.IsEmpty)
            return default;
        outline.Transform(SKMatrix.CreateTranslation(key.Offset / 4f, 0));
        using var paint = new SKPaint { IsAntialias = true, Color = SKColors.White };
        var bounds = outline.Bounds;
        if (key.IsThick)
        {
            paint.Style = SKPaintStyle.StrokeAndFill;
            paint.StrokeWidth = key.Size / 64f / 24;
            bounds.Inflate(paint.StrokeWidth, paint.StrokeWidth);
        }
        var area = SKRectI.Ceiling(bounds, outwards: true);
        var (width, height) = (Math.Min(area.Width, MaxSize - 2), Math.Min(area.Height, MaxSize - 2));

        using var bitmap = new SKBitmap(new SKImageInfo(width, height, SKColorType.Alpha8, SKAlphaType.Premul));
        using (var canvas = new SKCanvas(bitmap))
        {
            canvas.Clear(SKColors.Transparent);
            canvas.Translate(-area.Left, -area.Top);
            canvas.DrawPath(outline, paint);
        }
        var (x, y) = Reserve(width, height);
        Copy(bitmap, x, y);
        return new GlyphPicture(x, y, width, height, area.Left, -area.Top - height);
    }

    /// <summary>Finds room with one free pixel around it.</summary>
    private static (int X, int Y) Reserve(int width, int height)
    {
        while (true)
        {
            if (shelfX + width + 1 > Size)
                (shelfX, shelfY, shelfHeight) = (1, shelfY + shelfHeight + 1, 0);
            if (shelfY + height + 1 <= Size && shelfX + width + 1 <= Size)
                break;
            Renew();
        }
        var place = (shelfX, shelfY);
        shelfX += width + 1;
        shelfHeight = Math.Max(shelfHeight, height);
        return place;
    }

    private static void Renew()
    {
        // Texts ask for their glyphs again, so nothing has to be carried over.
        StageObject.Destroy(Texture);
        pictures.Clear();
        Open(Time.FrameCount - openedAt > QuickFilling ? Size : Math.Min(Size * 2, MaxSize));
        Version++;
    }

    private static void Open(int size)
    {
        Texture = new Texture(size, size, new byte[size * size * 4], "glyphs");
        (shelfX, shelfY, shelfHeight) = (1, 1, 0);
        openedAt = Time.FrameCount;
    }

    private static void Copy(SKBitmap bitmap, int x, int y)
    {
        var pixels = Texture.Pixels!;
        var from = bitmap.GetPixelSpan();
        for (var row = 0; row < bitmap.Height; row++)
        {
            // The texture's rows run upwards.
            var to = ((y + bitmap.Height - 1 - row) * Size + x) * 4;
            foreach (var share in from.Slice(row * bitmap.RowBytes, bitmap.Width))
            {
                pixels.AsSpan(to, 4).Fill(share);
                to += 4;
            }
        }
        Texture.MarkChanged(y, bitmap.Height);
    }
}
