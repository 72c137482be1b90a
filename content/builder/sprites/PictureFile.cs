/*
 * Decodes a finished picture at its own size into the pixel layout that all sprites share, RGBA
 * multiplied by alpha.
 */
using SkiaSharp;

namespace Builder.Sprites;

/// <summary>Reads pictures that were not drawn here, as photographs.</summary>
public static class PictureFile
{
    public static SpritePicture Read(SourceFile file)
    {
        using var codec = SKCodec.Create(new MemoryStream(file.Bytes));
        var info = codec is null ? default : new SKImageInfo(codec.Info.Width, codec.Info.Height, SKColorType.Rgba8888, SKAlphaType.Premul);
        using var bitmap = codec is null ? null : SKBitmap.Decode(codec, info);
        // An unknown format leaves no codec and a failed decoding no bitmap; both end here.
        if (bitmap is null)
            throw new ContentException(file.Place, 1, "is no picture that can be read");
        return new SpritePicture(file.Name, bitmap.Width, bitmap.Height, bitmap.GetPixelSpan().ToArray());
    }
}
