/*
 * Measures, writes and reads the list fields of messages, with one overload for each kind of
 * element. Writing takes two passes: Size must run over a list before Write does, with no change
 * to the list or its records in between, since records are written with the sizes stored in the
 * first pass. Read is called once for each tag met and adds to the list it is given.
 */
using Google.Protobuf;

namespace msg;

/// <summary>
/// Repeated fields. An absent list and an empty one look the same on the wire; elements are written one tag each,
/// and numbers are read in packed runs, too.
/// </summary>
internal static class Lists
{
    public static bool AllInitialized<T>(List<T>? records) where T : IMessageBase
    {
        if (records is null)
            return true;

        foreach (var record in records)
        {
            if (!record.IsInitialized)
                return false;
        }

        return true;
    }

    public static int Size(int tagSize, List<int>? numbers)
    {
        // The tag counts once per element: with a one-byte tag, the numbers 1 and 300 take (1 + 1)
        // + (1 + 2) = 5 bytes. An absent list takes 0.
        var size = 0;
        foreach (var number in numbers.OrNone())
            size += tagSize + CodedOutputStream.ComputeInt32Size(number);
        return size;
    }

    public static int Size(int tagSize, List<long>? numbers)
    {
        var size = 0;
        foreach (var number in numbers.OrNone())
            size += tagSize + CodedOutputStream.ComputeInt64Size(number);
        return size;
    }

    public static int Size(int tagSize, List<string>? texts)
    {
        var size = 0;
        foreach (var text in texts.OrNone())
            size += tagSize + CodedOutputStream.ComputeStringSize(text);
        return size;
    }

    /// <summary>
    /// Besides adding up, this makes each record store its own size, which WriteAsField later puts
    /// before the body.
    /// </summary>
    public static int Size<T>(int tagSize, List<T>? records) where T : IMessageBase
    {
        var size = 0;
        foreach (var record in records.OrNone())
            size += tagSize + IMessageBase.SizeAsField(record);
        return size;
    }

    public static void Write(ref WriteContext output, uint tag, List<int>? numbers)
    {
        foreach (var number in numbers.OrNone())
            Fields.Write(ref output, tag, number);
    }

    public static void Write(ref WriteContext output, uint tag, List<long>? numbers)
    {
        foreach (var number in numbers.OrNone())
            Fields.Write(ref output, tag, number);
    }

    public static void Write(ref WriteContext output, uint tag, List<string>? texts)
    {
        foreach (var text in texts.OrNone())
            Fields.Write(ref output, tag, text);
    }

    public static void Write<T>(ref WriteContext output, uint tag, List<T>? records) where T : IMessageBase
    {
        foreach (var record in records.OrNone())
            IMessageBase.WriteAsField(ref output, tag, record);
    }

    public static void Read(ref ParseContext input, uint tag, ref List<int>? numbers)
    {
        // The list is made as soon as the tag is met, so an empty packed run leaves an empty list
        // and not null.
        numbers ??= [];
        // The wire type of the tag that arrived decides, not the form in which Write puts numbers
        // out, so both forms may be mixed in one body.
        if (WireFormat.GetTagWireType(tag) != WireFormat.WireType.LengthDelimited)
            numbers.Add(input.ReadInt32());
        else
            ReadRun(ref input, FieldCodec.ForInt32(tag), numbers);
    }

    public static void Read(ref ParseContext input, uint tag, ref List<long>? numbers)
    {
        numbers ??= [];
        if (WireFormat.GetTagWireType(tag) != WireFormat.WireType.LengthDelimited)
            numbers.Add(input.ReadInt64());
        else
            ReadRun(ref input, FieldCodec.ForInt64(tag), numbers);
    }

    public static void Read(ref ParseContext input, uint _, ref List<string>? texts) => (texts ??= []).Add(input.ReadString());

    private static void ReadRun<T>(ref ParseContext input, FieldCodec<T> codec, List<T> numbers)
    {
        // RepeatedField knows the packed form, a byte length and then values up to its end, so it
        // serves as a buffer.
        var run = new Google.Protobuf.Collections.RepeatedField<T>();
        run.AddEntriesFrom(ref input, codec);
        numbers.AddRange(run);
    }

    /// <summary>
    /// AsSpan turns a null list into an empty span, which spares the loops a null test. The list
    /// must not grow or shrink while the span is in use.
    /// </summary>
    private static ReadOnlySpan<T> OrNone<T>(this List<T>? list) => System.Runtime.InteropServices.CollectionsMarshal.AsSpan(list);
}
