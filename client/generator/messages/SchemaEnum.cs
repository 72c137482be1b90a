using System.Collections.Generic;

namespace Generator.Messages;

/// <summary>An enumeration: its values in the order in which they are declared.</summary>
internal sealed class SchemaEnum(string name, string comment)
{
    public string Name { get; } = name;
    public string Comment { get; } = comment;
    public List<KeyValuePair<string, int>> Values { get; } = [];
}
