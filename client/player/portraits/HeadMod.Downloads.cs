using Stage;

namespace BrixGame;

/// <content>Fetches and decodes pictures, a few at a time.</content>
public sealed partial class HeadMod
{
    /// <summary>A download waits when more than so many run.</summary>
    private const int WWW_MAX_COUNT = 10;

    private const int MostBytes = 5 << 20, LongestSide = 1024, MostSide = 2048;

    private static readonly byte[] JPG_FORMAT = [0xFF, 0xD8, 0xFF];
    private static readonly byte[] GIF_FORMAT = [0x47, 0x49, 0x46, 0x38];
    private static readonly byte[] TIFF_FORMAT = [0x49, 0x49, 0x2A, 0x00];
    private static readonly byte[] PNG_FORMAT = [0x89, 0x50, 0x4E, 0x47];

    private readonly Queue<(string Url, Action<Texture?> Done)> wwwQueue = [];
    private readonly List<WebRequest> downloads = [];

    /// <summary>The seconds that a picture may take.</summary>
    public float Patience { get; set; } = 20;

    /// <summary>How many downloads run.</summary>
    public int curWWWCount => downloads.Count;

    public static ImageFormat GetImageType(byte[]? bytes) =>
        ByteArrayContais(bytes, JPG_FORMAT) ? ImageFormat.Jpg
        : ByteArrayContais(bytes, GIF_FORMAT) ? ImageFormat.Gif
        : ByteArrayContais(bytes, TIFF_FORMAT) ? ImageFormat.Tiff
        : ByteArrayContais(bytes, PNG_FORMAT) ? ImageFormat.Png
        : ImageFormat.Unknown;

    /// <summary>Whether the data begin with the prefix.</summary>
    public static bool ByteArrayContais(byte[]? data, byte[] prefix) => data.AsSpan().StartsWith(prefix);

    /// <summary>Fetches a picture when it is its turn. The callback gets none for whatever goes wrong.</summary>
    public void StartWWW(string url, Action<Texture?> callback)
    {
        wwwQueue.Enqueue((url, callback));
        StartWaiting();
    }

    /// <summary>Of a moving picture the first frame is taken.</summary>
    private static Texture? Decode(WebRequest request)
    {
        var reason = request.Error;
        var texture = reason is null ? Pictures.TryDecode(request.Bytes, "portrait", out reason, MostSide) : null;
        if (texture is null)
            SDKUtils.SDKDebug($"No portrait ({GetImageType(request.Bytes)}): {reason}", request.Address);
        return texture is null ? null : Pictures.Shrink(texture, LongestSide);
    }

    private void StartWaiting()
    {
        while (curWWWCount <= WWW_MAX_COUNT && wwwQueue.TryDequeue(out var next))
        {
            var request = WebRequest.GetBounded(next.Url, MostBytes, Patience);
            downloads.Add(request);
            request.Then(_ => Finish(request, next.Done));
        }
    }

    private void Finish(WebRequest request, Action<Texture?> done)
    {
        var texture = Decode(request);
        request.Dispose();
        downloads.Remove(request);
        StartWaiting();
        done(texture);
    }

    private void StopDownloads()
    {
        wwwQueue.Clear();
        foreach (var request in downloads)
            request.Dispose();
        downloads.Clear();
    }
}
