namespace Generator.Messages;

/// <summary>How a value of one schema type is held, read, written and measured.</summary>
internal sealed class FieldKind(string csharp, int wireType, string read, string write, string size, string start)
{
    public string CSharp { get; } = csharp;
    public int WireType { get; } = wireType;

    public string Read { get; } = read;

    /// <summary>{0} stands for the tag and {1} for the value.</summary>
    public string Write { get; } = write;

    /// <summary>The size without the tag; {0} stands for the value.</summary>
    public string Size { get; } = size;

    /// <summary>The starting value, or nothing where the default will do.</summary>
    public string Start { get; } = start;
}
