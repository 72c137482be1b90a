/*
 * Draws a moving picture from the clock alone, so that equal times and rates give equal pixels.
 * Fetch repaints its texture in place, and only when the frame number has changed or no texture
 * was passed in.
 */
using System.Runtime.InteropServices;

namespace Stage;

/// <summary>What a machine without a camera shows: coloured bars over a scale of greys, and a line that wanders up.</summary>
internal sealed class TestPicture(bool isMirrored, int rate) : ICameraFeed
{
    private const int Width = 126, Height = 224;

    private static readonly Color32[] bars =
    [
        new(255, 246, 230, 255), new(255, 210, 63, 255), new(108, 192, 176, 255), new(140, 195, 90, 255),
        new(240, 160, 190, 255), new(201, 79, 58, 255), new(61, 140, 200, 255),
    ];

    private long shown = -1;

    public bool? IsPermitted => true;

    public Texture? Fetch(Texture? picture)
    {
        var frame = (long)(Time.UnscaledNow * rate);
        if (picture is not null && frame == shown)
            return picture;

        shown = frame;
        picture ??= new Texture(Width, Height, new byte[Width * Height * 4], "test picture") { Filter = TextureFilter.Point };
        var pixels = MemoryMarshal.Cast<byte, Color32>(picture.Pixels.AsSpan());
        for (var i = 0; i < pixels.Length; i++)
        {
            var (y, x) = Math.DivRem(i, Width);
            // Each bar is 126 / 7 = 18 pixels wide; mirrored, x = 0 counts as 125 and falls in bar
            // 6.
            var bar = (isMirrored ? Width - 1 - x : x) * bars.Length / Width;
            // The greys end at 40 + 6 * 30 = 220, so 255 marks only the line, which moves two rows
            // a frame and starts over after 112.
            var grey = (byte)(y == frame * 2 % Height ? 255 : 40 + bar * 30);
            pixels[i] = y < Height / 4 || grey == 255 ? new Color32(grey, grey, grey, 255) : bars[bar];
        }
        picture.MarkChanged(0, Height);
        return picture;
    }

    public void Dispose()
    {
    }
}
