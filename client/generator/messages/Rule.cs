namespace Generator.Messages;

/// <summary>How often a field stands in its message.</summary>
internal enum Rule
{
    Optional,
    Required,
    Repeated,
}
