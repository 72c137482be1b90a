using System;

namespace Generator.Messages;

/// <summary>A schema file that cannot be understood; the line counts from one.</summary>
internal sealed class SchemaException(string message, int line) : Exception(message)
{
    public int Line { get; } = line;
}
