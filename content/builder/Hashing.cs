/*
 * Hashes bytes, or strings joined as UTF-8, into 32 lowercase hex digits of MD5.
 */
using System.Security.Cryptography;
using System.Text;

namespace Builder;

/// <summary>Short names for what something consists of.</summary>
internal static class Hashing
{
    public static string Of(ReadOnlySpan<byte> bytes) => Convert.ToHexStringLower(MD5.HashData(bytes));

    /// <summary>
    /// The line break keeps "ab", "c" apart from "a", "bc".
    /// </summary>
    public static string Of(IEnumerable<string> parts) => Of(Encoding.UTF8.GetBytes(string.Join('\n', parts)));
}
