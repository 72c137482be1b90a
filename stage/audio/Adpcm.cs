/*
 * Turns 16-bit samples into blocks of IMA ADPCM and back. A block begins with four bytes for each
 * channel, holding its first sample in full and its index into the step table, so it can be
 * decoded without the blocks before it; four-bit codes follow. Both directions keep one State per
 * channel, and encoding runs each code through State.Decode at once, so its prediction stays the
 * one a decoder will have and rounding errors do not pile up. Place gives both directions the same
 * byte layout.
 */
using System.Buffers.Binary;

namespace Stage;

/// <summary>Packs samples into four bits each, as IMA ADPCM does: every one as a step from the one before, with steps that grow and shrink as the sound does.</summary>
public static class Adpcm
{
    /// <summary>Samples of one channel in a block.</summary>
    public const int BlockFrames = 1017;

    private static ReadOnlySpan<short> Steps =>
    [
        7, 8, 9, 10, 11, 12, 13, 14, 16, 17, 19, 21, 23, 25, 28, 31, 34, 37, 41, 45, 50, 55, 60, 66, 73, 80, 88, 97, 107, 118, 130, 143, 157, 173, 190, 209, 230, 253, 279, 307, 337, 371, 408, 449,
        494, 544, 598, 658, 724, 796, 876, 963, 1060, 1166, 1282, 1411, 1552, 1707, 1878, 2066, 2272, 2499, 2749, 3024, 3327, 3660, 4026, 4428, 4871, 5358, 5894, 6484, 7132, 7845, 8630, 9493,
        10442, 11487, 12635, 13899, 15289, 16818, 18500, 20350, 22385, 24623, 27086, 29794, 32767,
    ];

    /// <summary>
    /// Looked up by the lower three bits of a code: 0 to 3 move one entry down the step table, 4 to
    /// 7 move two to eight entries up.
    /// </summary>
    private static ReadOnlySpan<sbyte> Changes => [-1, -1, -1, -1, 2, 4, 6, 8];

    /// <summary>Bytes in a block.</summary>
    public static int BlockSize(int channels) => (4 + (BlockFrames - 1) / 2) * channels;

    public static byte[] Encode(ReadOnlySpan<short> samples, int channels)
    {
        var frames = samples.Length / channels;
        var size = BlockSize(channels);
        // Rounded up to whole blocks: 1018 frames need two, and no frames give an empty array.
        var data = new byte[(frames + BlockFrames - 1) / BlockFrames * size];
        Span<State> states = stackalloc State[channels];
        for (var block = 0; block * BlockFrames < frames; block++)
        {
            var to = data.AsSpan(block * size, size);
            for (var channel = 0; channel < channels; channel++)
            {
                // Only the value restarts exactly; the step index is carried over from the block
                // before, as it still suits the sound.
                states[channel].Value = samples[block * BlockFrames * channels + channel];
                BinaryPrimitives.WriteInt16LittleEndian(to[(channel * 4)..], (short)states[channel].Value);
                to[channel * 4 + 2] = (byte)states[channel].Step;
            }
            for (var i = 1; i < BlockFrames; i++)
                for (var channel = 0; channel < channels; channel++)
                {
                    // Past the end the last frame is repeated, so the final block is filled
                    // without a jump.
                    var frame = Math.Min(block * BlockFrames + i, frames - 1);
                    var code = states[channel].Encode(samples[frame * channels + channel]);
                    // The earlier sample of a pair takes the lower four bits. Or-ing the second
                    // one in relies on the array starting as zeros.
                    to[Place(i - 1, channel, channels)] |= (byte)(code << (i - 1) % 2 * 4);
                }
        }
        return data;
    }

    /// <param name="blockSize">Bytes in a block; other programs use other sizes.</param>
    /// <param name="frames">Samples of one channel that count; the last block may hold more.</param>
    internal static short[] Decode(ReadOnlySpan<byte> data, int channels, int blockSize, int frames)
    {
        var blockFrames = (blockSize / channels - 4) * 2 + 1;
        // Must come before the division by blockSize below: a size of 0 gives -7 frames and ends
        // here.
        if (blockFrames < 1 || channels > 2)
            throw new InvalidDataException("the blocks are too small");
        // A block cut off at the end is dropped, and a frame count larger than the data holds is
        // lowered to fit.
        frames = Math.Min(frames, data.Length / blockSize * blockFrames);
        var samples = new short[frames * channels];
        Span<State> states = stackalloc State[channels];
        for (var block = 0; block * blockFrames < frames; block++)
        {
            var from = data.Slice(block * blockSize, blockSize);
            var count = Math.Min(blockFrames, frames - block * blockFrames);
            for (var channel = 0; channel < channels; channel++)
            {
                // The index comes from the file as a byte of up to 255, while the table ends at
                // 88.
                states[channel] = new State
                {
                    Value = BinaryPrimitives.ReadInt16LittleEndian(from[(channel * 4)..]),
                    Step = Math.Min((int)from[channel * 4 + 2], Steps.Length - 1),
                };
                samples[block * blockFrames * channels + channel] = (short)states[channel].Value;
                for (var i = 1; i < count; i++)
                    samples[(block * blockFrames + i) * channels + channel] = states[channel].Decode(from[Place(i - 1, channel, channels)] >> (i - 1) % 2 * 4 & 15);
            }
        }
        return samples;
    }

    /// <summary>The channels take turns after every eight samples.</summary>
    private static int Place(int index, int channel, int channels) => channels * 4 + (index / 8 * channels + channel) * 4 + index % 8 / 2;

    private struct State
    {
        public int Value, Step;

        /// <summary>
        /// With Value 0 and Step 0, sample 10 gives 10 * 4 / 7 = 5; decoding 5 adds 0 + 7 + 1, so
        /// Value becomes 8 and Step 4.
        /// </summary>
        public int Encode(int sample)
        {
            var step = Steps[Step];
            var difference = Math.Abs(sample - Value);
            var code = Math.Min(7, difference * 4 / step) | (sample < Value ? 8 : 0);
            Decode(code);
            return code;
        }

        public short Decode(int code)
        {
            var step = Steps[Step];
            // Rounded piece by piece, as every other program does it.
            var change = (step >> 3) + ((code & 4) != 0 ? step : 0) + ((code & 2) != 0 ? step >> 1 : 0) + ((code & 1) != 0 ? step >> 2 : 0);
            Value = Math.Clamp(Value + ((code & 8) != 0 ? -change : change), short.MinValue, short.MaxValue);
            Step = Math.Clamp(Step + Changes[code & 7], 0, Steps.Length - 1);
            return (short)Value;
        }
    }
}
