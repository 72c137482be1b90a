/*
 * Converts the text of table cells to typed values, as the schema's column demands. Read splits
 * arrays into words and passes each word to ReadOne, which chooses by type; names are then
 * resolved through the keys of other tables or through enumerations. Cells that name assets also
 * add to a collection that grows with every Read, so Assets is complete only after the last cell.
 * The keys of a table must be known before cells that refer to it are read.
 */
using System.Globalization;
using BrixGame;
using Generator.Tables;

namespace Builder.Tables;

/// <summary>Turns what a person wrote into a cell into what the database holds there.</summary>
public sealed class CellReader(IReadOnlyDictionary<string, SourceTable> tables)
{
    /// <summary>
    /// Found by their bare names, as the schema writes them; where two types share a name, the
    /// first counts, because a dictionary would refuse the second.
    /// </summary>
    private static readonly Dictionary<string, Type> enumerations =
        typeof(ConfFact).Assembly.GetTypes().Where(type => type.IsEnum).GroupBy(type => type.Name).ToDictionary(group => group.Key, group => group.First());

    /// <summary>
    /// Sorted by kind and name, with the place of the first cell that named the asset.
    /// </summary>
    private readonly SortedDictionary<(string Kind, string Name), string> assets = [];

    public IEnumerable<TableAsset> Assets => assets.Select(asset => new TableAsset(asset.Key.Kind, asset.Key.Name, asset.Value));

    /// <summary>The value of a cell. Throws a <see cref="FormatException"/> that says what is wrong with it.</summary>
    /// <param name="place">The cell's file, line and column, for the assets that it names.</param>
    public object Read(string place, SchemaColumn column, string cell)
    {
        // Only free text keeps its outer spaces; a name or number with a stray space should still
        // be understood.
        if (!column.IsArray)
            return ReadOne(place, column, column.Type == "text" && column.Target == null ? cell : cell.Trim());

        // Splits at any white space, so an empty cell becomes an empty array and no word is ever
        // empty.
        var words = cell.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
        if (column.Target == "amounts")
            return ReadAmounts(words);

        return column.Type switch
        {
            "int" => words.Select(word => (int)ReadOne(place, column, word)).ToArray(),
            "float" => words.Select(word => (float)ReadOne(place, column, word)).ToArray(),
            _ => words.Select(word => (string)ReadOne(place, column, word)).ToArray(),
        };
    }

    /// <summary>
    /// The first arm that fits wins, so the check for times must stand before the number types. An
    /// empty word becomes 0, false or empty text.
    /// </summary>
    private object ReadOne(string place, SchemaColumn column, string word) => column.Type switch
    {
        // All columns of times are named so.
        "int" or "long" or "float" when word.StartsWith('-') && column.Name.EndsWith("time", StringComparison.OrdinalIgnoreCase) =>
            throw new FormatException($"'{word}': a time cannot be negative"),
        "int" => column.Target == null ? (int)ReadNumber(word, int.MinValue, int.MaxValue) : ReadName(column.Target, word),
        "long" => ReadNumber(word, long.MinValue, long.MaxValue),
        "float" =>
            word == "" ? 0f
                : float.TryParse(word, CultureInfo.InvariantCulture, out var number) && float.IsFinite(number) ? number
                : throw new FormatException($"'{word}' is no number"),
        "bool" => word switch { "yes" => true, "no" or "" => false, _ => throw new FormatException($"'{word}' should be yes or no") },
        _ => ReadText(place, column, word),
    };

    private static long ReadNumber(string word, long least, long most)
    {
        if (word == "")
            return 0;
        // Parsed as long and then held against the limits, so 3000000000 is refused for an int
        // instead of overflowing in the caller's cast. Separators and decimal points are refused
        // too.
        if (!long.TryParse(word, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var number) || number < least || number > most)
            throw new FormatException($"'{word}' is no whole number");
        return number;
    }

    /// <summary>
    /// A table goes before an enumeration of the same name. An empty word means no reference and
    /// gives 0.
    /// </summary>
    private int ReadName(string target, string word)
    {
        if (word == "")
            return 0;
        if (tables.TryGetValue(target, out var table))
            return table.Keys.TryGetValue(word, out var key) ? key : throw new FormatException($"{table.File} has no '{word}'");
        return Convert.ToInt32(ReadWord(target, word));
    }

    /// <summary>
    /// The word must match a member's name exactly, including case.
    /// </summary>
    private static object ReadWord(string enumeration, string word)
    {
        if (!enumerations.TryGetValue(enumeration, out var type))
            throw new FormatException($"the schema asks for {enumeration}, which does not exist");
        // Numbers would pass the parser, whether they mean anything or not.
        return Enum.IsDefined(type, word) ? Enum.Parse(type, word) : throw new FormatException($"'{word}' is none of {string.Join(", ", Enum.GetNames(type))}");
    }

    /// <summary>
    /// Pairs stay flat in one array: "sword 2 shield 5" gives the key of sword, 2, the key of
    /// shield, 5. Even positions are names, odd ones amounts of at least 1.
    /// </summary>
    private int[] ReadAmounts(string[] words)
    {
        if (words.Length % 2 != 0)
            throw new FormatException("an item stands without its amount");
        return words.Select((word, i) => i % 2 == 0 ? ReadName("ConfItem", word) : (int)ReadNumber(word, 1, int.MaxValue)).ToArray();
    }

    private string ReadText(string place, SchemaColumn column, string word)
    {
        if (column.Target == null || word == "")
            return word;
        // A text column holds the key as digits, but an empty cell stays empty and does not become
        // "0".
        if (tables.ContainsKey(column.Target))
            return ReadName(column.Target, word).ToString(CultureInfo.InvariantCulture);
        // A capital letter marks an enumeration, whose member is kept by name; lower case targets
        // are kinds of assets.
        if (char.IsUpper(column.Target[0]))
            return ReadWord(column.Target, word).ToString()!;

        // The extension tells the kind, except for clips, where the column decides.
        var kind = Path.GetExtension(word) switch { ".png" => "sprite", ".wav" => "sound", "" => "template", _ => "" };
        if (column.Target == "clip")
            kind = "clip";
        // A "display" column takes sprites and templates: "hero.png" and "hero" pass there,
        // "hero.wav" does not.
        if (kind == "" || (kind != column.Target && (column.Target != "display" || kind == "sound")))
            throw new FormatException($"'{word}' is no name for a {column.Target}");

        assets.TryAdd((kind, word), place);
        return word;
    }
}
