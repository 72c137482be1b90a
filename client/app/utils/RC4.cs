using BrixGame;

namespace Utils;

/// <summary>The RC4 stream cipher. It is broken: good enough to hide data from a glance, never to protect it.</summary>
[ForScripts]
public sealed class RC4
{
    private readonly byte[] S = new byte[256];
    private int _i;
    private int _j;

    public RC4(ReadOnlySpan<byte> key)
    {
        for (var i = 0; i < S.Length; i++)
            S[i] = (byte)i;

        for (int i = 0, j = 0; i < S.Length; i++)
        {
            j = (j + S[i] + key[i % key.Length]) & 0xff;
            (S[i], S[j]) = (S[j], S[i]);
        }
    }

    /// <summary>Encrypts or decrypts a part of the buffer in place; a negative end means all of it. The next call goes on from here.</summary>
    public void Crypt(byte[] pt, int start = 0, int end = -1)
    {
        foreach (ref var value in pt.AsSpan(start..(end < 0 ? pt.Length : end)))
        {
            _i = (_i + 1) & 0xff;
            _j = (_j + S[_i]) & 0xff;
            (S[_i], S[_j]) = (S[_j], S[_i]);
            value ^= S[(S[_i] + S[_j]) & 0xff];
        }
    }
}
