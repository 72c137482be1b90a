/*
 * Writes a field whose tag already holds number and wire type; whether the field is written at all
 * is the caller's decision. Small longs and bools are passed on to the int overload.
 */
using Google.Protobuf;

namespace msg;

/// <summary>Single fields: a tag and its value, in one call on the stream where both are short, as most are.</summary>
internal static class Fields
{
    public static void Write(ref WriteContext output, uint tag, int value)
    {
        // The OR is below 128 just when both parts are. A negative value is huge as uint, so it
        // falls through to WriteInt32. The two-byte case puts the low seven bits first: 300
        // becomes AC 02.
        if ((tag | (uint)value) < 1 << 7)
            output.WriteRawTag((byte)tag, (byte)value);
        else if (tag < 1 << 7 && (uint)value < 1 << 14)
            output.WriteRawTag((byte)tag, (byte)(value | 0x80), (byte)(value >> 7));
        else
        {
            output.WriteTag(tag);
            output.WriteInt32(value);
        }
    }

    public static void Write(ref WriteContext output, uint tag, long value)
    {
        // From 0 to int.MaxValue both types have the same bytes; a negative long is larger as
        // ulong and takes the 64-bit path.
        if ((ulong)value <= int.MaxValue)
            Write(ref output, tag, (int)value);
        else
        {
            output.WriteTag(tag);
            output.WriteInt64(value);
        }
    }

    public static void Write(ref WriteContext output, uint tag, bool value) => Write(ref output, tag, value ? 1 : 0);

    public static void Write(ref WriteContext output, uint tag, double value)
    {
        output.WriteTag(tag);
        output.WriteDouble(value);
    }

    public static void Write(ref WriteContext output, uint tag, string value)
    {
        output.WriteTag(tag);
        output.WriteString(value);
    }

    public static void Write(ref WriteContext output, uint tag, ByteString value)
    {
        output.WriteTag(tag);
        output.WriteBytes(value);
    }
}
