using System.Collections.Generic;

namespace Generator.Messages;

/// <summary>A message, or a record when it has no id.</summary>
internal sealed class SchemaMessage(string name, string comment)
{
    public string Name { get; } = name;
    public string Comment { get; } = comment;
    public int Id { get; set; }
    public List<SchemaField> Fields { get; } = [];
}
