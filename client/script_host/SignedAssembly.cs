using System.Security.Cryptography;

namespace BrixGame;

/// <summary>The downloaded scripts with the signature that proves where they come from: the assembly, then 256 bytes of signature.</summary>
public static class SignedAssembly
{
    private const int SignatureSize = 256;

    public static byte[] Seal(byte[] assembly, RSA privateKey) =>
        [.. assembly, .. privateKey.SignData(assembly, HashAlgorithmName.SHA256, RSASignaturePadding.Pkcs1)];

    /// <summary>The assembly, if it was sealed with the key that belongs to the public one.</summary>
    /// <param name="publicKey">As hexadecimal digits.</param>
    /// <exception cref="CryptographicException">It was not, or it has been altered since.</exception>
    public static byte[] Open(byte[] sealedBytes, string publicKey)
    {
        using var key = RSA.Create();
        key.ImportSubjectPublicKeyInfo(Convert.FromHexString(publicKey.Trim()), out _);
        var size = sealedBytes.Length - SignatureSize;
        if (size <= 0 || !key.VerifyData(sealedBytes.AsSpan(0, size), sealedBytes.AsSpan(size), HashAlgorithmName.SHA256, RSASignaturePadding.Pkcs1))
            throw new CryptographicException("the scripts do not bear the signature of this game's makers");
        return sealedBytes[..size];
    }
}
