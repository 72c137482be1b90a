namespace Stage;

/// <summary>What decides about the number of cells in a row of a grid.</summary>
public enum GridConstraint
{
    /// <summary>As many as fit.</summary>
    Flexible,
    FixedColumnCount,
    FixedRowCount,
}
