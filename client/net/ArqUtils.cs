using System.Net;
using System.Security.Cryptography;
using System.Text;
using Stage;

namespace BrixGame.Net;

/// <summary>The transport's clock, conversation ids and small operations on byte ranges.</summary>
public static class ArqUtils
{
    private static readonly long s_StartupTime = Time.Calendar.GetTimestamp();

    /// <summary>
    /// Milliseconds since the clock's first use. It counts evenly whatever happens to the wall clock: a corrected
    /// system time must not look like a long silence of the peer.
    /// </summary>
    public static long TickSinceStartup64() => (long)Math.Round(Time.Calendar.GetElapsedTime(s_StartupTime).TotalMilliseconds);

    /// <summary>The transport clock. It wraps after 49.7 days: compare two times by their difference only.</summary>
    public static uint TickSinceStartup32() => (uint)TickSinceStartup64();

    /// <summary>Milliseconds since 1970 (UTC).</summary>
    public static long CurrentTick64() => (long)Math.Round((DateTime.UtcNow - DateTime.UnixEpoch).TotalMilliseconds);

    public static uint CurrentTick32() => (uint)CurrentTick64();

    /// <summary>
    /// The conversation id of a new session, a non-negative 31-bit number. Together with the address it is all that
    /// tells a sender from a stranger, so it must not be guessable.
    /// </summary>
    public static uint RandomConv() => (uint)RandomNumberGenerator.GetInt32(int.MaxValue);

    public static ArraySegment<byte> CloneSegment(ArraySegment<byte> range) => CloneSegment(range, range.Count);

    /// <summary>Copies the first <paramref name="length"/> bytes of a range, or all of them when there are fewer.</summary>
    public static ArraySegment<byte> CloneSegment(ArraySegment<byte> range, int length) =>
        range.AsSpan(0, Math.Min(length, range.Count)).ToArray();

    /// <summary>Joins two ranges in a new array.</summary>
    public static ArraySegment<byte> CloneSegment(ArraySegment<byte> prefix, ArraySegment<byte> range)
    {
        var joined = new byte[prefix.Count + range.Count];
        prefix.AsSpan().CopyTo(joined);
        range.AsSpan().CopyTo(joined.AsSpan(prefix.Count));
        return joined;
    }

    public static byte LastOfSegment(ArraySegment<byte> range) => range[range.Count - 1];

    /// <summary>Makes an endpoint of an address in text form (not a host name).</summary>
    /// <exception cref="FormatException">The text is no address.</exception>
    public static IPEndPoint GetEndPoint(string ip, int port) => new(IPAddress.Parse(ip), port);

    public static ArraySegment<byte> GetSegment(string text) => Encoding.UTF8.GetBytes(text);

    public static string GetString(ArraySegment<byte> range) => Encoding.UTF8.GetString(range);
}
