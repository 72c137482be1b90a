namespace Stage;

/// <summary>What the enter key does in an input field.</summary>
public enum LineType
{
    /// <summary>One line; enter ends the input.</summary>
    Single,

    /// <summary>Long lines wrap; enter ends the input.</summary>
    MultiLineSubmit,

    /// <summary>Enter begins a new line.</summary>
    MultiLineNewline,
}
