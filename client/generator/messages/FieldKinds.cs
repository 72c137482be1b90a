using System.Collections.Generic;

namespace Generator.Messages;

/// <summary>How a value of one schema type is held, read, written and measured.</summary>
internal sealed class FieldKind(string csharp, int wireType, string read, string write, string size, string start)
{
    public string CSharp { get; } = csharp;
    public int WireType { get; } = wireType;

    /// <summary>The stream's operations; {0} stands for the value.</summary>
    public string Read { get; } = read;
    public string Write { get; } = write;
    public string Size { get; } = size;

    /// <summary>The starting value, or nothing where the default will do.</summary>
    public string Start { get; } = start;
}

internal static class FieldKinds
{
    private static readonly Dictionary<string, FieldKind> Plain = new()
    {
        ["int32"] = new("int", 0, "input.ReadInt32()", "output.WriteInt32({0})", "CodedOutputStream.ComputeInt32Size({0})", ""),
        ["int64"] = new("long", 0, "input.ReadInt64()", "output.WriteInt64({0})", "CodedOutputStream.ComputeInt64Size({0})", ""),
        ["bool"] = new("bool", 0, "input.ReadBool()", "output.WriteBool({0})", "1", ""),
        ["double"] = new("double", 1, "input.ReadDouble()", "output.WriteDouble({0})", "8", ""),
        ["string"] = new("string", 2, "input.ReadString()", "output.WriteString({0})", "CodedOutputStream.ComputeStringSize({0})", "\"\""),
        ["bytes"] = new("ByteString", 2, "input.ReadBytes()", "output.WriteBytes({0})", "CodedOutputStream.ComputeBytesSize({0})", "ByteString.Empty"),
    };

    public static bool Knows(string type, Schema schema) =>
        Plain.ContainsKey(type) || schema.Enums.ContainsKey(type) || schema.Messages.ContainsKey(type);

    /// <summary>The kind of a field that holds no record.</summary>
    public static FieldKind Of(string type, Schema schema)
    {
        if (Plain.TryGetValue(type, out var kind))
            return kind;

        var first = schema.Enums[type].Values[0];
        return new(type, 0, $"({type})input.ReadEnum()", "output.WriteEnum((int){0})", "CodedOutputStream.ComputeEnumSize((int){0})",
            first.Value == 0 ? "" : $"{type}.{first.Key}");
    }
}
