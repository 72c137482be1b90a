using System.Security.Cryptography;
using System.Text;
using Stage;

namespace Builder;

/// <summary>The private key that signs the game's scripts. It lies in a file of its own, for its owner's eyes only.</summary>
internal static class SigningKey
{
    /// <summary>Reads the key; makes one when there is none yet.</summary>
    public static RSA Open(string file)
    {
        var key = RSA.Create(2048);
        if (File.Exists(file))
        {
            key.ImportFromPem(File.ReadAllText(file));
            return key;
        }
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        PrivateFile.Write(file, Encoding.ASCII.GetBytes(key.ExportPkcs8PrivateKeyPem()), overwrite: true);
        return key;
    }

    public static string PublicPart(RSA key) => Convert.ToHexStringLower(key.ExportSubjectPublicKeyInfo());
}
