using System.Buffers.Text;
using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using Stage;

namespace Peers.Game;

/// <summary>
/// Issues and checks login tokens. A token carries its account, its end and a signature, so nothing has to be remembered,
/// and a login outlives a restart.
/// </summary>
public sealed class LoginTokens(byte[] key) : ILoginCheck
{
    // What one signature is for, so that none can pass for the other.
    private const string Claim = "claim", Secret = "secret of";

    private const int KeySize = 32;

    /// <summary>The number of the text for a token that does not fit.</summary>
    private const int LoginExpired = 2;

    private static readonly TimeSpan lifetime = TimeSpan.FromDays(30);

    /// <summary>A date that is set right must not end anybody's login.</summary>
    private readonly GameClock clock = new();

    /// <summary>Takes the key from a file, which is made on first use for the owner's eyes only.</summary>
    /// <exception cref="IOException">The file cannot be made, or holds no key.</exception>
    public static LoginTokens WithKeyIn(string file)
    {
        if (!File.Exists(file))
            MakeKey(file);
        byte[] key = File.ReadAllBytes(file);
        return key.Length == KeySize ? new LoginTokens(key) : throw new IOException($"{file}: {key.Length} bytes are no key, it has {KeySize}. Put a good copy back, or remove the file: the farms get a new key then.");
    }

    public string Issue(string account)
    {
        long end = DateTimeOffset.FromUnixTimeMilliseconds(clock.Now).Add(lifetime).ToUnixTimeSeconds();
        string claim = $"{Base64Url.EncodeToString(Encoding.UTF8.GetBytes(account))}.{end.ToString(CultureInfo.InvariantCulture)}";
        return $"{claim}.{Signature(Claim, claim)}";
    }

    public int RefusalOf(string account, string token) => AccountOf(token) == account ? 0 : LoginExpired;

    /// <summary>The account for which a token was issued, or null when it is false or too old.</summary>
    public string? AccountOf(string token)
    {
        int last = token.LastIndexOf('.');
        if (last < 0 || !AreSame(Signature(Claim, token[..last]), token[(last + 1)..]))
            return null;

        // From here on the token is one of ours.
        string[] parts = token[..last].Split('.');
        bool valid = long.Parse(parts[1], CultureInfo.InvariantCulture) * 1000 > clock.Now;
        return valid ? Encoding.UTF8.GetString(Base64Url.DecodeFromChars(parts[0])) : null;
    }

    /// <summary>What the owner of an account shows to get a token. It follows from the account, so nobody has to remember it here.</summary>
    public string SecretOf(string account) => Signature(Secret, account);

    /// <summary>What only the holder of the key can say of a text. It is good for one purpose alone.</summary>
    public string Signature(string purpose, string text) => Base64Url.EncodeToString(Seal(purpose, text));

    /// <summary>The same in so many hexadecimal digits.</summary>
    public string Code(string purpose, string text, int length) => Convert.ToHexStringLower(Seal(purpose, text))[..length];

    /// <summary>Compares secrets; how long it takes does not tell where they differ.</summary>
    public static bool AreSame(string one, string other) => CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(one), Encoding.UTF8.GetBytes(other));

    /// <summary>The file must be whole: with a key that is cut short, anybody could sign.</summary>
    private static void MakeKey(string file) => PrivateFile.Write(file, RandomNumberGenerator.GetBytes(KeySize), overwrite: false);

    private byte[] Seal(string purpose, string text) => HMACSHA256.HashData(key, Encoding.UTF8.GetBytes($"{purpose} {text}"));
}
