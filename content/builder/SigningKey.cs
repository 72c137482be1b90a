using System.Security.Cryptography;
using System.Text;
using Stage;

namespace Builder;

/// <summary>The private key that signs the game's scripts. It lies in a file of its own, for its owner's eyes only.</summary>
internal static class SigningKey
{
    /// <summary>Reads the key; makes one when there is none yet.</summary>
    /// <exception cref="IOException">The file holds something else.</exception>
    public static RSA Open(string file)
    {
        var key = RSA.Create(2048);
        if (new FileInfo(file) is { Exists: true, Length: > 0 })
        {
            try
            {
                key.ImportFromPem(File.ReadAllText(file));
                return key;
            }
            catch (Exception e) when (e is ArgumentException or CryptographicException)
            {
                throw new IOException($"{file} is damaged: it holds no private key. Remove it, and the next build makes a new one.", e);
            }
        }
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        PrivateFile.Write(file, Encoding.ASCII.GetBytes(key.ExportPkcs8PrivateKeyPem()), overwrite: true);
        return key;
    }

    public static string PublicPart(RSA key) => Convert.ToHexStringLower(key.ExportSubjectPublicKeyInfo());
}
