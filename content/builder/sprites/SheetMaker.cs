/*
 * Packs sprites onto pages and yields two files for each page, a WebP picture and a JSON record of
 * the places. Sprites that are double go to "fine" sheets and the others to "plain" ones, as only
 * the fine ones ask for mipmaps. SheetPacker chooses the places, Put copies the pixels there, and
 * Encode hands the finished page to Skia. The files are made lazily, while the caller enumerates
 * them.
 */
using System.Globalization;
using System.Runtime.InteropServices;
using System.Text;
using SkiaSharp;

namespace Builder.Sprites;

/// <summary>Joins sprites to sheets: pictures with a record of who lies where.</summary>
public static class SheetMaker
{
    /// <summary>Makes the files of all sheets that the sprites need.</summary>
    public static IEnumerable<(string Name, byte[] Bytes)> Make(IReadOnlyList<SpritePicture> sprites) =>
        sprites.GroupBy(static s => s.IsDouble).SelectMany(static group => Make([.. group], group.Key ? "fine" : "plain"));

    private static IEnumerable<(string Name, byte[] Bytes)> Make(List<SpritePicture> sprites, string kind)
    {
        // Sprites with the same picture share its place.
        var pictures = sprites.DistinctBy(static s => s.Pixels).ToList();
        // Arrays compare by reference, so only sprites that hold the very same array share a
        // place, not those whose pixels merely look alike. The lookup by index below relies on the
        // same comparison.
        var packed = SheetPacker.Pack([.. pictures.Select(static s => (s.Width, s.Height))]);
        var places = sprites.ConvertAll(s => packed[pictures.FindIndex(p => p.Pixels == s.Pixels)]);
        for (var page = 0; page <= places.Max(static p => p.Page); page++)
        {
            var here = Enumerable.Range(0, sprites.Count).Where(i => places[i].Page == page).Select(i => (Sprite: sprites[i], places[i].X, places[i].Y)).ToList();
            // The page is cut to what lies on it, which is often less than the packer's page size.
            var width = Round(here.Max(static s => s.X + s.Sprite.Width));
            var height = Round(here.Max(static s => s.Y + s.Sprite.Height));
            var pixels = new byte[width * height * 4];
            var record = new StringBuilder($"{{\"picture\":\"{kind}-{page}.webp\",\"mipmaps\":{(kind == "fine" ? "true" : "false")},\"sprites\":{{");
            var isFirst = true;
            foreach (var (sprite, x, y) in here)
            {
                Put(sprite, pixels, width, x, y);
                // Places count from the top, but the record counts from the bottom: on a page 104
                // high, a sprite 40 high at y = 2 is recorded at 104 - 2 - 40 = 62.
                record.Append(CultureInfo.InvariantCulture, $"{(isFirst ? "" : ",")}\n\"{sprite.Name}\":[{x},{height - y - sprite.Height},{sprite.Width},{sprite.Height},");
                record.Append(
                    CultureInfo.InvariantCulture,
                    $"{sprite.Pivot.X},{sprite.Pivot.Y},{sprite.Border.X},{sprite.Border.Y},{sprite.Border.Z},{sprite.Border.W},{sprite.PixelsPerUnit}]");
                isFirst = false;
            }
            yield return ($"{kind}-{page}.webp", EncodeWebp(pixels, width, height));
            yield return ($"{kind}-{page}.sheet", Encoding.UTF8.GetBytes(record.Append("\n}}").ToString()));
        }
    }

    /// <param name="pixels">Rows from the top down, colours multiplied by their alpha.</param>
    public static byte[] EncodePng(byte[] pixels, int width, int height) =>
        Encode(pixels, width, height, static map => map.Encode(new SKPngEncoderOptions(SKPngEncoderFilterFlags.Sub | SKPngEncoderFilterFlags.Up, 6)));

    /// <summary>A tenth of the size, with losses that nobody sees.</summary>
    private static byte[] EncodeWebp(byte[] pixels, int width, int height) =>
        Encode(pixels, width, height, static map => map.Encode(new SKWebpEncoderOptions(SKWebpEncoderCompression.Lossy, 92)));

    private static byte[] Encode(byte[] pixels, int width, int height, Func<SKPixmap, SKData?> encode)
    {
        // Skia reads through a raw address, so the array must not be moved by the garbage
        // collector until the encoding is done. The handle is freed even when that throws.
        var handle = GCHandle.Alloc(pixels, GCHandleType.Pinned);
        try
        {
            using var map = new SKPixmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul), handle.AddrOfPinnedObject());
            using var data = encode(map);
            return data!.ToArray();
        }
        finally
        {
            handle.Free();
        }
    }

    /// <summary>Copies a sprite with its outermost pixels repeated around it: what is drawn to the edge must not fade there.</summary>
    private static void Put(SpritePicture sprite, byte[] page, int pageWidth, int left, int top)
    {
        // One of the two padding pixels repeats the edge, the outer one stays transparent.
        const int around = SheetPacker.Padding - 1;
        var from = MemoryMarshal.Cast<byte, int>(sprite.Pixels.AsSpan());
        var to = MemoryMarshal.Cast<byte, int>(page.AsSpan());
        // Clamping picks the nearest real pixel: in a sprite 10 wide, x = -1 reads column 0 and x
        // = 10 reads column 9. Left and top need no check, since the packer keeps the padding free
        // before each sprite.
        for (var y = -around; y < sprite.Height + around; y++)
            for (var x = -around; x < sprite.Width + around; x++)
                if (left + x < pageWidth && (top + y) * pageWidth + left + x < to.Length)
                    to[(top + y) * pageWidth + left + x] = from[Math.Clamp(y, 0, sprite.Height - 1) * sprite.Width + Math.Clamp(x, 0, sprite.Width - 1)];
    }

    /// <summary>
    /// Adds the padding and rounds up to a multiple of 4: 102 becomes 107 &amp; ~3 = 104.
    /// </summary>
    private static int Round(int size) => (size + SheetPacker.Padding + 3) & ~3;
}
