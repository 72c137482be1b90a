using System.Buffers.Binary;
using System.Text;

namespace Stage;

/// <summary>The picture track of an MP4 file: where each frame lies, and until when it is shown.</summary>
/// <remarks>Such a file is a tree of boxes, each with its length and four letters in front. Numbers have their high byte first.</remarks>
internal sealed class FilmFile
{
    private const int BoxHead = 8;

    private readonly byte[] bytes;
    private readonly List<Range> frames = [];

    /// <summary>For each frame the second at which it ends.</summary>
    private readonly List<double> ends = [];

    private FilmFile(byte[] bytes) => this.bytes = bytes;

    public int FrameCount => frames.Count;

    /// <exception cref="InvalidDataException">The file is damaged, or its frames are no JPEG pictures.</exception>
    public static FilmFile Read(byte[] bytes)
    {
        var media = Boxes(Box(bytes, "moov"), "trak").Select(static track => Box(track, "mdia")).FirstOrDefault(static media => Letters(Box(media, "hdlr"), 8) == "vide");
        var table = Box(Box(media, "minf"), "stbl");
        if (Letters(Box(table, "stsd"), 12) is not "jpeg" and var codec)
            throw new InvalidDataException($"its frames are \"{codec}\", not JPEG pictures");

        var film = new FilmFile(bytes);
        film.ReadPlaces(sizes: Box(table, "stsz"), chunks: Box(table, "stco"), runs: Box(table, "stsc"));
        var header = Box(media, "mdhd");
        var hasLongTimes = Number(header, 0) >> 24 == 1;
        film.ReadTimes(Box(table, "stts"), ticksASecond: Number(header, hasLongTimes ? 5 : 3));
        return film;
    }

    public ReadOnlySpan<byte> Frame(int index) => bytes.AsSpan(frames[index]);

    /// <summary>The frame that is due so long after the beginning; <see cref="FrameCount"/> when all are over.</summary>
    public int FrameAt(double seconds) => ends.BinarySearch(seconds) is var found && found >= 0 ? found + 1 : ~found;

    private static InvalidDataException Damage() => new("the file is damaged");

    private static ReadOnlyMemory<byte> Box(ReadOnlyMemory<byte> parent, string kind) => Boxes(parent, kind).FirstOrDefault() is { IsEmpty: false } box ? box : throw Damage();

    private static IEnumerable<ReadOnlyMemory<byte>> Boxes(ReadOnlyMemory<byte> rest, string kind)
    {
        while (!rest.IsEmpty)
        {
            var length = Number(rest, 0);
            if (length < BoxHead || length > rest.Length)
                throw Damage();
            if (Letters(rest, 4) == kind)
                yield return rest[BoxHead..(int)length];
            rest = rest[(int)length..];
        }
    }

    private static ReadOnlySpan<byte> FourBytes(ReadOnlyMemory<byte> box, long at) => at + 4 <= box.Length ? box.Span.Slice((int)at, 4) : throw Damage();

    private static long Number(ReadOnlyMemory<byte> box, long index) => BinaryPrimitives.ReadUInt32BigEndian(FourBytes(box, index * 4));

    private static string Letters(ReadOnlyMemory<byte> box, int at) => Encoding.ASCII.GetString(FourBytes(box, at));

    /// <summary>Frames lie one behind the other in chunks; a run is the chunks from one on that have the same number of them.</summary>
    private void ReadPlaces(ReadOnlyMemory<byte> sizes, ReadOnlyMemory<byte> chunks, ReadOnlyMemory<byte> runs)
    {
        var run = 0;
        for (var chunk = 1; chunk <= Number(chunks, 1); chunk++)
        {
            if (run + 1 < Number(runs, 1) && chunk == Number(runs, 2 + (run + 1) * 3))
                run++;
            var start = Number(chunks, 1 + chunk);
            for (var left = Number(runs, 3 + run * 3); left > 0; left--)
            {
                var end = start + (Number(sizes, 1) is > 0 and var sizeOfAll ? sizeOfAll : Number(sizes, 3 + frames.Count));
                if (end > bytes.Length || frames.Count == bytes.Length)
                    throw Damage();
                frames.Add((int)start..(int)end);
                start = end;
            }
        }
    }

    /// <summary>The times are pairs: so many frames, each of so many ticks.</summary>
    private void ReadTimes(ReadOnlyMemory<byte> times, long ticksASecond)
    {
        var ticks = 0.0;
        for (var pair = 0; pair < Number(times, 1); pair++)
            for (var left = Number(times, 2 + pair * 2); left > 0 && ends.Count < frames.Count; left--)
                ends.Add((ticks += Number(times, 3 + pair * 2)) / ticksASecond);
        if (ticksASecond == 0 || frames.Count == 0 || ends.Count < frames.Count)
            throw Damage();
    }
}
