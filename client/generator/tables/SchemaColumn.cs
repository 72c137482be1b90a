namespace Generator.Tables;

/// <summary>One column of a table in the schema.</summary>
public sealed class SchemaColumn(string name, string type)
{
    /// <summary>The column's name, which is also the name of the row's field.</summary>
    public string Name { get; } = name;

    /// <summary>The type word as the schema has it, without the brackets of an array.</summary>
    public string Type { get; } = type.EndsWith("[]") ? type.Substring(0, type.Length - 2) : type;

    /// <summary>Whether a cell holds several values, packed into a blob.</summary>
    public bool IsArray { get; } = type.EndsWith("[]");

    /// <summary>Whether downloaded scripts may read the column.</summary>
    public bool ForScripts { get; internal set; }

    /// <summary>What the values stand for: the rows of a table, the words of an enumeration or a kind of asset. None for plain values.</summary>
    public string? Target { get; internal set; }

    /// <summary>The array column with as many values as this one, if any.</summary>
    public string? Partner { get; internal set; }

    /// <summary>What the column means, in a few words.</summary>
    public string Meaning { get; internal set; } = "";

    /// <summary>Whether the column holds the number of a text, which is translated.</summary>
    public bool IsTextId => Type == "textid";

    /// <summary>The name under which the row offers the text of a text id, and the name of the constructor's parameter.</summary>
    public string PropertyName => IsTextId ? Name.Substring(1) : Name;
}
