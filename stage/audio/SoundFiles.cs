/*
 * Turns a WAV, OGG or MP3 file in memory into a SoundClip of 16-bit samples. Decode picks a reader
 * by the first bytes and turns what the readers throw into one kind of exception. WAV is taken
 * apart here, chunk by chunk, with Adpcm unpacking the compressed kind; the other two go through
 * NVorbis and NLayer, whose floats ReadAll gathers and the clip's constructor converts.
 */
using System.Buffers.Binary;
using System.Runtime.InteropServices;
using NLayer;
using NVorbis;

namespace Stage;

/// <summary>Reads sound files by their content.</summary>
internal static class SoundFiles
{
    public static SoundClip Decode(byte[] file, string name)
    {
        // Errors thrown in here on purpose are wrapped as well, which puts the sound's name before
        // their message. Running out of memory says nothing about the file and passes through
        // unchanged.
        try
        {
            return file.AsSpan() switch
            {
                [(byte)'R', (byte)'I', (byte)'F', (byte)'F', _, _, _, _, (byte)'W', (byte)'A', (byte)'V', (byte)'E', ..] => ReadWave(file, name),
                [(byte)'O', (byte)'g', (byte)'g', (byte)'S', ..] => ReadVorbis(file, name),
                [(byte)'I', (byte)'D', (byte)'3', ..] or [0xff, >= 0xe0, ..] => ReadMpeg(file, name),
                _ => throw new InvalidDataException("neither WAV nor OGG nor MP3"),
            };
        }
        catch (Exception e) when (e is not OutOfMemoryException)
        {
            // The decoders throw what they like at damaged files.
            throw new InvalidDataException($"{name}: the sound cannot be read ({e.Message})", e);
        }
    }

    /// <summary>
    /// Walks the chunks until the samples are found. A header too short for its fields makes a
    /// slice throw, which Decode reports as a damaged file.
    /// </summary>
    private static SoundClip ReadWave(byte[] file, string name)
    {
        // Without a "fact" chunk the frame count stays at its maximum, and Adpcm.Decode then goes
        // by the length of the data.
        int format = 0, channels = 0, rate = 0, bits = 0, blockSize = 0, frames = int.MaxValue;
        for (var at = 12; at + 8 <= file.Length;)
        {
            var size = BinaryPrimitives.ReadInt32LittleEndian(file.AsSpan(at + 4));
            // A size that is negative as an int, or runs past the end, means the rest of the file,
            // so a file cut short still plays as far as it goes.
            var chunk = file.AsSpan(at + 8, size < 0 ? file.Length - at - 8 : Math.Min(size, file.Length - at - 8));
            if (file.AsSpan(at, 4).SequenceEqual("fmt "u8))
            {
                format = BinaryPrimitives.ReadUInt16LittleEndian(chunk);
                channels = BinaryPrimitives.ReadUInt16LittleEndian(chunk[2..]);
                rate = BinaryPrimitives.ReadInt32LittleEndian(chunk[4..]);
                blockSize = BinaryPrimitives.ReadUInt16LittleEndian(chunk[12..]);
                bits = BinaryPrimitives.ReadUInt16LittleEndian(chunk[14..]);
                // The extensible form names the real one farther down.
                if (format == 0xfffe)
                    format = BinaryPrimitives.ReadUInt16LittleEndian(chunk[24..]);
            }
            else if (file.AsSpan(at, 4).SequenceEqual("fact"u8))
            {
                frames = Math.Max(0, BinaryPrimitives.ReadInt32LittleEndian(chunk));
            }
            else if (file.AsSpan(at, 4).SequenceEqual("data"u8))
            {
                // The data chunk ends the walk, so the format must have come before it. The check
                // also keeps zero channels from becoming a divisor.
                if (channels is < 1 or > 8 || rate <= 0)
                    throw new InvalidDataException("the header is missing or wrong");
                var samples = format == 17 ? Adpcm.Decode(chunk, channels, blockSize, frames) : ReadSamples(chunk, format, bits, channels);
                return new SoundClip(name, samples, channels, rate);
            }
            // Chunks start at even distances: one of 5 bytes moves on by 8 + 5 + 1 = 14.
            at += 8 + chunk.Length + (chunk.Length & 1);
        }
        throw new InvalidDataException("there are no samples in it");
    }

    private static short[] ReadSamples(ReadOnlySpan<byte> data, int format, int bits, int channels)
    {
        var width = bits / 8;
        // An incomplete frame at the end is dropped: 10 bytes of 16-bit stereo give 10 / 4 * 2 = 4
        // samples.
        var samples = new short[width == 0 ? 0 : data.Length / (width * channels) * channels];
        for (var i = 0; i < samples.Length; i++)
        {
            var from = data[(i * width)..];
            // Eight-bit samples are unsigned with silence at 128, so 0 becomes -32768 and 255
            // becomes 32512. Wider integers keep just their upper two bytes, which come last in
            // little-endian order. Floats are clamped first, as a value beyond 1 would not fit a
            // short.
            samples[i] = (format, bits) switch
            {
                (1, 8) => (short)((from[0] - 128) << 8),
                (1, 16) => BinaryPrimitives.ReadInt16LittleEndian(from),
                (1, 24) => BinaryPrimitives.ReadInt16LittleEndian(from[1..]),
                (1, 32) => BinaryPrimitives.ReadInt16LittleEndian(from[2..]),
                (3, 32) => (short)(Math.Clamp(BinaryPrimitives.ReadSingleLittleEndian(from), -1, 1) * short.MaxValue),
                _ => throw new InvalidDataException($"format {format} with {bits} bits is not supported"),
            };
        }
        return samples;
    }

    private static SoundClip ReadVorbis(byte[] file, string name)
    {
        using var reader = new VorbisReader(new MemoryStream(file), true);
        // The constructor copies the floats into shorts, so nothing of the reader is needed once
        // it is disposed.
        return new SoundClip(name, ReadAll(buffer => reader.ReadSamples(buffer, 0, buffer.Length)), reader.Channels, reader.SampleRate);
    }

    private static SoundClip ReadMpeg(byte[] file, string name)
    {
        using var reader = new MpegFile(new MemoryStream(file));
        return new SoundClip(name, ReadAll(buffer => reader.ReadSamples(buffer, 0, buffer.Length)), reader.Channels, reader.SampleRate);
    }

    /// <summary>
    /// Calls read until it answers 0, copying each part out because the buffer is used again. No
    /// samples at all counts as an error.
    /// </summary>
    private static ReadOnlySpan<float> ReadAll(Func<float[], int> read)
    {
        var samples = new List<float>();
        var buffer = new float[16384];
        for (int count; (count = read(buffer)) > 0;)
            samples.AddRange(buffer.AsSpan(0, count));
        if (samples.Count == 0)
            throw new InvalidDataException("there are no samples in it");
        // The span looks straight into the list's array, which spares a copy and holds because
        // nothing is added to the list any more.
        return CollectionsMarshal.AsSpan(samples);
    }
}
