using System.Collections.Generic;

namespace Generator.Messages;

/// <summary>Everything that the schema files declare.</summary>
internal sealed class Schema
{
    public Dictionary<string, SchemaEnum> Enums { get; } = [];
    public Dictionary<string, SchemaMessage> Messages { get; } = [];
}

/// <summary>An enumeration: its values in the order in which they are declared.</summary>
internal sealed class SchemaEnum(string name, string comment)
{
    public string Name { get; } = name;
    public string Comment { get; } = comment;
    public List<KeyValuePair<string, int>> Values { get; } = [];
}

/// <summary>A message, or a record when it has no id.</summary>
internal sealed class SchemaMessage(string name, string comment)
{
    public string Name { get; } = name;
    public string Comment { get; } = comment;
    public int Id { get; set; }
    public List<SchemaField> Fields { get; } = [];
}

internal enum Rule { Optional, Required, Repeated }

internal sealed class SchemaField(Rule rule, string type, string name, int number, string comment)
{
    public Rule Rule { get; } = rule;
    public string Type { get; } = type;
    public string Name { get; } = name;
    public int Number { get; } = number;
    public string Comment { get; } = comment;
}
