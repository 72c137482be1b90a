using System.Runtime.InteropServices;
using SkiaSharp;

namespace Stage;

/// <summary>Picture files to textures and back.</summary>
public static class Pictures
{
    /// <summary>Makes a texture of a PNG, JPEG, GIF or WebP file's bytes. A broken one is logged by its name and gives a loud checked pattern.</summary>
    public static Texture Decode(ReadOnlySpan<byte> file, string name) => TryDecode(file, name, out var reason) ?? Broken(name, reason);

    /// <summary>Makes a texture of a picture file's bytes, or tells why that cannot be.</summary>
    /// <param name="reused">Takes the picture in place of a new texture, if it has the same size.</param>
    public static Texture? TryDecode(ReadOnlySpan<byte> file, string name, out string reason, int longestSide = int.MaxValue, Texture? reused = null)
    {
        using var data = SKData.CreateCopy(file);
        using var codec = SKCodec.Create(data);
        reason = file.Length == 0 ? "the file is empty" : "is no picture";
        if (codec is null)
            return null;
        reason = $"the picture has {codec.Info.Width} x {codec.Info.Height} pixels";
        if (Math.Max(codec.Info.Width, codec.Info.Height) > longestSide)
            return null;

        var info = Info(codec.Info.Width, codec.Info.Height);
        if ((reused?.Width, reused?.Height) != (info.Width, info.Height))
            reused = null;
        var pixels = reused?.Pixels ?? new byte[info.BytesSize];
        SKCodecResult result;
        var handle = GCHandle.Alloc(pixels, GCHandleType.Pinned);
        try
        {
            result = codec.GetPixels(info, handle.AddrOfPinnedObject());
        }
        finally
        {
            handle.Free();
        }
        reason = $"the picture is damaged ({result})";
        if (result != SKCodecResult.Success)
            return null;
        FlipRows(pixels, info.Width, info.Height);
        reused?.Pixels = pixels;
        return reused ?? new Texture(info.Width, info.Height, pixels, name);
    }

    /// <summary>Makes a smaller picture of one that has a longer side, and destroys that; others stay as they are.</summary>
    public static Texture Shrink(Texture picture, int longestSide)
    {
        var scale = (float)longestSide / Math.Max(picture.Width, picture.Height);
        if (scale >= 1)
            return picture;

        using var large = SKImage.FromPixelCopy(Info(picture.Width, picture.Height), picture.Pixels!);
        var info = Info(Math.Max(1, (int)(picture.Width * scale)), Math.Max(1, (int)(picture.Height * scale)));
        var pixels = new byte[info.BytesSize];
        var handle = GCHandle.Alloc(pixels, GCHandleType.Pinned);
        try
        {
            using var small = new SKPixmap(info, handle.AddrOfPinnedObject());
            large.ScalePixels(small, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        }
        finally
        {
            handle.Free();
        }

        StageObject.Destroy(picture);
        return new Texture(info.Width, info.Height, pixels, picture.Name);
    }

    /// <param name="pixels">Rows from the bottom up, colours multiplied by their alpha.</param>
    public static byte[] EncodePng(byte[] pixels, int width, int height)
    {
        var rows = (byte[])pixels.Clone();
        FlipRows(rows, width, height);
        var handle = GCHandle.Alloc(rows, GCHandleType.Pinned);
        try
        {
            using var pixmap = new SKPixmap(Info(width, height), handle.AddrOfPinnedObject());
            using var data = pixmap.Encode(SKEncodedImageFormat.Png, 100)!;
            return data.ToArray();
        }
        finally
        {
            handle.Free();
        }
    }

    /// <summary>What stands in for a picture that cannot be read.</summary>
    public static Texture Broken(string name, string reason)
    {
        Log.Error($"{name}: {reason}");
        return Pattern(name);
    }

    /// <summary>A loud checked pattern.</summary>
    internal static Texture Pattern(string name)
    {
        const int size = 32;
        var pixels = new byte[size * size * 4];
        for (var i = 0; i < size * size; i++)
        {
            var isPink = (i % size / 8 + i / size / 8) % 2 == 0;
            (pixels[i * 4], pixels[i * 4 + 2], pixels[i * 4 + 3]) = (isPink ? (byte)255 : (byte)0, isPink ? (byte)200 : (byte)0, 255);
        }
        return new Texture(size, size, pixels, name) { Filter = TextureFilter.Point };
    }

    private static SKImageInfo Info(int width, int height) => new(width, height, SKColorType.Rgba8888, SKAlphaType.Premul);

    private static void FlipRows(byte[] pixels, int width, int height)
    {
        var spare = new byte[width * 4];
        for (var y = 0; y < height / 2; y++)
        {
            var low = pixels.AsSpan(y * width * 4, width * 4);
            var high = pixels.AsSpan((height - 1 - y) * width * 4, width * 4);
            low.CopyTo(spare);
            high.CopyTo(low);
            spare.CopyTo(high);
        }
    }
}
