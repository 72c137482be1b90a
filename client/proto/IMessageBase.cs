using System.ComponentModel;
using Google.Protobuf;
using Google.Protobuf.Reflection;

namespace msg;

/// <summary>
/// The base of every protocol message and of the records inside them. The classes are generated from the schema;
/// their bodies are protobuf, read and written through that library's streams.
/// </summary>
public abstract class IMessageBase : IBufferMessage
{
    /// <summary>The body's size when it was last measured; -1 before.</summary>
    private int memoizedSerializedSize = -1;

    /// <summary>The id on the wire; 0 for records.</summary>
    public virtual uint MessageID => 0;

    /// <summary>Whether every required field is present, also in the records inside.</summary>
    public abstract bool IsInitialized { get; }

    public int SerializedSize => CalcSerializedSize();

    public uint BytesSize() => (uint)CalcSerializedSize();

    /// <summary>Measures the body. Always afresh: lists and records inside may have changed unnoticed.</summary>
    public int CalcSerializedSize() => memoizedSerializedSize = Measure();

    /// <summary>Writes the body, or nothing when a required field is absent.</summary>
    /// <exception cref="NotSupportedException">A required field is absent.</exception>
    public void WriteTo(CodedOutputStream output)
    {
        DemandInitialized();
        CalcSerializedSize();
        output.WriteRawMessage(this);
    }

    /// <summary>Writes the body to the start of a buffer and returns its size.</summary>
    /// <exception cref="NotSupportedException">A required field is absent.</exception>
    /// <exception cref="ArgumentOutOfRangeException">The body is larger than the buffer.</exception>
    public int WriteTo(Span<byte> buffer)
    {
        DemandInitialized();
        var size = CalcSerializedSize();
        MessageExtensions.WriteTo(this, buffer[..size]);
        return size;
    }

    /// <summary>Reads a body into this object: single fields are replaced, records merged, lists appended.</summary>
    /// <exception cref="InvalidProtocolBufferException">The body is damaged.</exception>
    /// <exception cref="NotSupportedException">A required field is absent.</exception>
    public void MergeFrom(CodedInputStream input)
    {
        input.ReadRawMessage(this);
        DemandInitialized();
    }

    /// <inheritdoc cref="MergeFrom(CodedInputStream)"/>
    public void MergeFrom(ReadOnlySpan<byte> body)
    {
        MessageExtensions.MergeFrom(this, body);
        DemandInitialized();
    }

    /// <summary>For the protobuf library: writes the fields of a message that has been checked and measured.</summary>
    [EditorBrowsable(EditorBrowsableState.Never)]
    public abstract void InternalWriteTo(ref WriteContext output);

    /// <summary>For the protobuf library: reads to the end of the body and demands this class's required fields. The records inside have done so for theirs.</summary>
    [EditorBrowsable(EditorBrowsableState.Never)]
    public abstract void InternalMergeFrom(ref ParseContext input);

    private protected abstract int Measure();

    internal static int SizeAsField(IMessageBase record)
    {
        var size = record.CalcSerializedSize();
        return CodedOutputStream.ComputeLengthSize(size) + size;
    }

    /// <summary>Writes a record as a field. The message around it has just been measured, and the record with it.</summary>
    internal static void WriteAsField(ref WriteContext output, uint tag, IMessageBase record)
    {
        Fields.Write(ref output, tag, record.memoizedSerializedSize);
        record.InternalWriteTo(ref output);
    }

    private protected static void Skip(ref ParseContext input) => UnknownFieldSet.MergeFieldFrom(null, ref input);

    private protected NotSupportedException Incomplete() => new($"Type:{GetType().Name} has uninitialized fields");

    private void DemandInitialized()
    {
        if (!IsInitialized)
            throw Incomplete();
    }

    MessageDescriptor IMessage.Descriptor => throw new NotSupportedException("messages carry no descriptor");

    int IMessage.CalculateSize() => CalcSerializedSize();
}
