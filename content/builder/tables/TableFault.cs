namespace Builder.Tables;

/// <summary>Something wrong in the game's data, and where it stands. Rows are counted as an editor shows them, the header being 1.</summary>
public sealed record TableFault(string File, int Row, string Column, string Message)
{
    /// <inheritdoc/>
    public override string ToString() => $"{File}, row {Row}, {Column}: {Message}";
}
