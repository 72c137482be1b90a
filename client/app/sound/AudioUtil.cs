using System.Buffers.Binary;
using Stage;

namespace BrixGame;

/// <summary>Makes sounds of raw samples: whole numbers of 32 bits with a sign, the highest byte first.</summary>
[ForScripts]
public static class AudioUtil
{
    /// <summary>One channel, 44,100 samples a second.</summary>
    public static SoundClip CreateAudioFromBytes(byte[] bytes) => new("Sound", ConvertByteToFloat(bytes));

    /// <summary>From -1 to 1; bytes that are left over are ignored.</summary>
    public static float[] ConvertByteToFloat(byte[] bytes)
    {
        var samples = new float[bytes.Length / sizeof(int)];
        for (var i = 0; i < samples.Length; i++)
            samples[i] = BinaryPrimitives.ReadInt32BigEndian(bytes.AsSpan(i * sizeof(int))) / -(float)int.MinValue;
        return samples;
    }
}
