using System.Security.Cryptography;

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
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        // It gets its name only when it is whole: another build may be reading it, or making one too.
        var draft = $"{file}.{Guid.NewGuid():N}";
        using (var writer = new StreamWriter(draft, options))
            writer.Write(key.ExportPkcs8PrivateKeyPem());
        File.Move(draft, file, overwrite: true);
        return key;
    }

    public static string PublicPart(RSA key) => Convert.ToHexStringLower(key.ExportSubjectPublicKeyInfo());
}
