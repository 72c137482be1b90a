using Google.Protobuf;

namespace msg;

/// <summary>What hand-written records need beyond the library's own operations.</summary>
public static class CodedStreams
{
    /// <summary>Writes the head of a record field; the record's body of <paramref name="size"/> bytes must follow.</summary>
    public static void WriteMessageHeader(this CodedOutputStream output, int fieldNumber, int size)
    {
        output.WriteTag(fieldNumber, WireFormat.WireType.LengthDelimited);
        output.WriteLength(size);
    }
}
