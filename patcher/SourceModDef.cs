namespace VelmoraBuild;

/// <summary>The edits of one source file.</summary>
public sealed class SourceModDef(string fileName)
{
    /// <summary>Below the project's root.</summary>
    public readonly string fileName = fileName;

    /// <summary>Texts to find in the file, each with the lines that go below it.</summary>
    public readonly OrderedDictionary<string, string> insertCode = [];

    /// <exception cref="ArgumentException">The place has its lines already.</exception>
    public void AddEditCode(string place, string content) => insertCode.Add(place, content);
}
