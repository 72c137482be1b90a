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

    /// <summary>Writes the body into a buffer of exactly <see cref="BytesSize"/> bytes.</summary>
    /// <exception cref="NotSupportedException">A required field is absent.</exception>
    public void WriteTo(Span<byte> body)
    {
        DemandInitialized();
        CalcSerializedSize();
        MessageExtensions.WriteTo(this, body);
    }

    /// <summary>Reads a body into this object: single fields are replaced, records merged, lists appended.</summary>
    /// <exception cref="InvalidProtocolBufferException">The body is damaged.</exception>
    /// <exception cref="NotSupportedException">A required field is absent.</exception>
    public void MergeFrom(CodedInputStream input) => input.ReadRawMessage(this);

    /// <inheritdoc cref="MergeFrom(CodedInputStream)"/>
    public void MergeFrom(ReadOnlySpan<byte> body) => MessageExtensions.MergeFrom(this, body);

    private protected abstract int Measure();

    private protected abstract void WriteFields(ref WriteContext output);

    private protected abstract void ReadFields(ref ParseContext input);

    internal static int SizeAsField(IMessageBase record)
    {
        var size = record.CalcSerializedSize();
        return CodedOutputStream.ComputeLengthSize(size) + size;
    }

    /// <summary>Writes a record behind its tag. The message around it has just been measured, and the record with it.</summary>
    internal static void WriteAsField(ref WriteContext output, IMessageBase record)
    {
        output.WriteLength(record.memoizedSerializedSize);
        record.WriteFields(ref output);
    }

    private protected static void Skip(ref ParseContext input) => UnknownFieldSet.MergeFieldFrom(null, ref input);

    private void DemandInitialized()
    {
        if (!IsInitialized)
            throw new NotSupportedException($"Type:{GetType().Name} has uninitialized fields");
    }

    MessageDescriptor IMessage.Descriptor => throw new NotSupportedException("messages carry no descriptor");

    int IMessage.CalculateSize() => CalcSerializedSize();

    void IBufferMessage.InternalWriteTo(ref WriteContext output) => WriteFields(ref output);

    void IBufferMessage.InternalMergeFrom(ref ParseContext input)
    {
        ReadFields(ref input);
        DemandInitialized();
    }
}
