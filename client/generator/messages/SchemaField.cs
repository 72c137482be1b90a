namespace Generator.Messages;

/// <summary>A field of a message, as it is declared.</summary>
internal sealed class SchemaField(Rule rule, string type, string name, int number, string comment)
{
    public Rule Rule { get; } = rule;
    public string Type { get; } = type;
    public string Name { get; } = name;
    public int Number { get; } = number;
    public string Comment { get; } = comment;
}
