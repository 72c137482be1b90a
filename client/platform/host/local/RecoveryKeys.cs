using System.Security.Cryptography;
using System.Text;

namespace BrixGame;

/// <summary>The keys with which lost farms are found again.</summary>
public static class RecoveryKeys
{
    private const int CodeBytes = 6;

    /// <summary>
    /// A player's number, a hyphen and a code. It fits only while that farm belongs to the account of that secret, and tells
    /// nothing of the key to another farm that the account may have later.
    /// </summary>
    public static string Of(string player, string secret) =>
        $"{player}-{Convert.ToHexString(HMACSHA256.HashData(Encoding.UTF8.GetBytes(secret), Encoding.UTF8.GetBytes(player)), 0, CodeBytes)}";
}
