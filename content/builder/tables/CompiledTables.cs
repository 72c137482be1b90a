namespace Builder.Tables;

/// <summary>What becomes of the game's data.</summary>
public sealed class CompiledTables
{
    /// <summary>The configuration database, which the bundle carries as "ConfData.bytes".</summary>
    public required byte[] Database { get; init; }

    /// <summary>The text files of every language, by name.</summary>
    public required IReadOnlyDictionary<string, string> Texts { get; init; }

    /// <summary>The marks of the languages by the names that devices have for them, a line each.</summary>
    public required string Languages { get; init; }

    /// <summary>Every asset that the data names, in order of kind and name.</summary>
    public required IReadOnlyList<TableAsset> Assets { get; init; }

    /// <summary>All that is wrong with the data. Nothing faulty may be shipped.</summary>
    public required IReadOnlyList<TableFault> Faults { get; init; }
}
