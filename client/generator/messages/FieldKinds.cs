/*
 * Maps a schema type's name to the C# snippets that read, write and measure such a value. Plain
 * types come from a fixed table, enumerations are composed on request from the schema, and
 * messages are only recognised by name. Knows should accept a type before Of is asked for it.
 */
using System.Collections.Generic;

namespace Generator.Messages;

/// <summary>The kinds of fields by the names of their types in the schema.</summary>
internal static class FieldKinds
{
    private static readonly Dictionary<string, FieldKind> Plain = new()
    {
        ["int32"] = new("int", 0, "input.ReadInt32()", "Fields.Write(ref output, {0}, {1})", "CodedOutputStream.ComputeInt32Size({0})", ""),
        ["int64"] = new("long", 0, "input.ReadInt64()", "Fields.Write(ref output, {0}, {1})", "CodedOutputStream.ComputeInt64Size({0})", ""),
        ["bool"] = new("bool", 0, "input.ReadBool()", "Fields.Write(ref output, {0}, {1})", "1", ""),
        ["double"] = new("double", 1, "input.ReadDouble()", "Fields.Write(ref output, {0}, {1})", "8", ""),
        ["string"] = new("string", 2, "input.ReadString()", "Fields.Write(ref output, {0}, {1})", "CodedOutputStream.ComputeStringSize({0})", "\"\""),
        ["bytes"] = new("ByteString", 2, "input.ReadBytes()", "Fields.Write(ref output, {0}, {1})", "CodedOutputStream.ComputeBytesSize({0})", "ByteString.Empty"),
    };

    public static bool Knows(string type, Schema schema) =>
        Plain.ContainsKey(type) || schema.Enums.ContainsKey(type) || schema.Messages.ContainsKey(type);

    /// <summary>The kind of a field that holds no record.</summary>
    public static FieldKind Of(string type, Schema schema)
    {
        if (Plain.TryGetValue(type, out var kind))
            return kind;

        // The type must be an enumeration with at least one value here; a message's name makes the
        // lookup throw.
        var first = schema.Enums[type].Values[0];
        // A first value of 0 is what C# gives anyway, so no start is written; Color with the first
        // value Red = 1 starts as Color.Red.
        return new(type, 0, $"({type})input.ReadEnum()", "Fields.Write(ref output, {0}, (int){1})", "CodedOutputStream.ComputeEnumSize((int){0})",
            first.Value == 0 ? "" : $"{type}.{first.Key}");
    }
}
