/*
 * Builds one PNG from the sprites below a folder. Artist draws them in parallel, the first loop
 * gives each a corner in rows from left to right, and the second paints picture and name there.
 * Sprites and corners are matched by index, so both lists must keep the same order.
 */
using SkiaSharp;

namespace Builder.Sprites;

/// <summary>One picture of many sprites, to look at them side by side.</summary>
public static class ContactSheet
{
    private const int Gap = 14, Width = 1500;

    /// <summary>Draws all sprites below a folder on a meadow's green, with their names.</summary>
    /// <param name="filter">Only those whose path has this in it.</param>
    public static byte[] Make(string content, string folder, string filter = "")
    {
        var files = SourceFile.FindAll(content);
        var artist = new Artist(files);
        var sprites = files
            .Where(f => f.Bundle != "shared" && Artist.CanDraw(f.Extension) && f.Place.StartsWith(folder, StringComparison.Ordinal) && f.Place.Contains(filter))
            .AsParallel()
            .AsOrdered()
            .Select(artist.Draw)
            .ToList();

        var (places, x, y, row) = (new List<SKPoint>(), Gap, Gap, 0);
        foreach (var sprite in sprites)
        {
            var width = Math.Max(sprite.Width, 70);
            // A new row starts below the tallest sprite of the last one, plus 28 pixels that leave
            // room for the names.
            if (x + width + Gap > Width)
                (x, y, row) = (Gap, y + row + 2 * Gap, 0);
            places.Add(new SKPoint(x, y));
            x += width + Gap;
            row = Math.Max(row, sprite.Height);
        }

        // No wrap closes the last row, so its height is added here; without any sprites the sheet
        // is 14 + 0 + 28 = 42 pixels high.
        using var surface = SKSurface.Create(new SKImageInfo(Width, y + row + 2 * Gap, SKColorType.Rgba8888, SKAlphaType.Premul));
        surface.Canvas.Clear(new SKColor(0x9c, 0xcb, 0x5e));
        using var font = new SKFont(SKTypeface.Default, 10);
        using var ink = new SKPaint { Color = new SKColor(0x30, 0x40, 0x20), IsAntialias = true };
        foreach (var (sprite, at) in sprites.Zip(places))
        {
            // The layout named here must match that of SpritePicture.Pixels.
            using var picture = SKImage.FromPixelCopy(new SKImageInfo(sprite.Width, sprite.Height, SKColorType.Rgba8888, SKAlphaType.Premul), sprite.Pixels);
            surface.Canvas.DrawImage(picture, at, SKSamplingOptions.Default);
            surface.Canvas.DrawText(Path.GetFileNameWithoutExtension(sprite.Name), at.X, at.Y + sprite.Height + 10, SKTextAlign.Left, font, ink);
        }
        using var image = surface.Snapshot();
        return image.Encode(SKEncodedImageFormat.Png, 90).ToArray();
    }
}
