using System.Collections.Generic;

namespace Generator.Messages;

/// <summary>Everything that the schema files declare.</summary>
internal sealed class Schema
{
    public Dictionary<string, SchemaEnum> Enums { get; } = [];
    public Dictionary<string, SchemaMessage> Messages { get; } = [];
}
