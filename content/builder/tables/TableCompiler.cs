/*
 * Turns a folder of CSV files into the database, the text files and a list of faults. The
 * constructor opens the tables and checks their headings; Compile then names the rows, reads the
 * cells, fills in the level unlocks, runs the checks and writes the results. That order matters,
 * as each step uses what the one before left in the shared tables, cell reader and text book. Bad
 * cells are noted in one fault list and replaced, so the run goes on to the end.
 */
using BrixGame;
using Generator.Tables;

namespace Builder.Tables;

/// <summary>
/// Makes the configuration database and the text files out of the game's data: one CSV file a table in "tables", the other texts in "texts".
/// Whatever is wrong with the data is collected, with its place, so that all of it can be mended at once.
/// </summary>
public sealed class TableCompiler
{
    private readonly string folder;
    /// <summary>
    /// Csv and LooseTexts are given this same list and add to it themselves.
    /// </summary>
    private readonly List<TableFault> faults = [];
    private readonly Dictionary<string, SourceTable> tables = [];
    private readonly CellReader cells;
    private readonly TextBook texts;

    private TableCompiler(string folder)
    {
        this.folder = folder;
        // The count is taken before the table is added, so the first gets number 1. The number
        // goes into the text book with each text, so the order of the schema matters.
        foreach (var schema in ReadSchema())
            tables.Add(schema.Name, Open(schema, tables.Count + 1));
        cells = new CellReader(tables);

        var languages = tables["ConfDisplayLanguage"];
        // Rows are not read yet, so the marks come from the raw records. Distinct keeps a mark
        // that several installation languages share from coming up twice. CheckHeader needs this
        // list for its headings.
        texts = new TextBook([.. languages.Records.Select(row => languages.Cell(row, "mark")).Distinct()]);
        foreach (var table in tables.Values)
            CheckHeader(table);
    }

    /// <summary>Compiles the data in a folder.</summary>
    public static CompiledTables Compile(string folder) => new TableCompiler(folder).Compile();

    /// <summary>The tables and columns that the data must have.</summary>
    public static List<SchemaTable> ReadSchema()
    {
        using var reader = new StreamReader(typeof(TableCompiler).Assembly.GetManifestResourceStream("tables.schema")!);
        return SchemaReader.Read(reader.ReadToEnd());
    }

    /// <summary>
    /// Faults do not hold back the database or the texts, so the caller has to look at Faults
    /// before using them.
    /// </summary>
    private CompiledTables Compile()
    {
        // One misplaced mark or misnamed column would have hundreds of other cells blamed.
        var misread = faults.ToList();
        // Rows that bear the names of another table's rows come after those.
        foreach (var table in tables.Values.OrderBy(table => tables.ContainsKey(table.Schema.Key.Target ?? "")))
            NameRows(table);
        // This waits until all tables are named, since a cell may refer to a row of another table
        // by its name.
        foreach (var table in tables.Values)
            ReadRows(table);
        // This needs the rows of levels, items and buildings, and replaces values in the level
        // rows, so it stands between reading and writing.
        LevelUnlocks.Fill(tables);
        faults.AddRange(RequiredRows.Check(tables));
        faults.AddRange(EconomyCheck.Run(tables));

        // The constructor adds its faults at once. They come after the copy above and are returned
        // only if that copy is empty.
        var looseTexts = new LooseTexts(folder, texts.Languages, faults);
        // Ordinal order keeps the files in the same order whatever the culture of the machine.
        var files = new SortedDictionary<string, string>(StringComparer.Ordinal);
        foreach (var language in texts.Languages)
        {
            files.Add($"LangStr_{language}.txt", texts.Write(language));
            files.Add($"language_{language}.txt", looseTexts.WriteKeyed(language));
            files.Add($"TemplateText_{language}.txt", looseTexts.WriteTemplates(language));
        }

        var languages = tables["ConfDisplayLanguage"];
        return new CompiledTables
        {
            Database = DatabaseWriter.Write(tables.Values),
            Texts = files,
            Languages = string.Concat(languages.Records.Select(row => $"{languages.Cell(row, "InstallationLanguage")}={languages.Cell(row, "mark")}\n")),
            Assets = [.. cells.Assets],
            Faults = misread.Count > 0 ? misread : faults,
        };
    }

    private SourceTable Open(SchemaTable schema, int number)
    {
        var file = $"tables/{schema.Name}.csv";
        if (!File.Exists(Path.Combine(folder, file)))
        {
            faults.Add(new TableFault(file, 1, schema.Key.Name, "the file is missing"));
            // An empty table stands in for the missing file, so that later lookups by table name
            // still succeed.
            return new SourceTable(schema, number, file, []);
        }

        return new SourceTable(schema, number, file, Csv.Read(folder, file, faults));
    }

    /// <summary>Learns the names of the rows, by which other tables refer to them.</summary>
    private void NameRows(SourceTable table)
    {
        var key = table.Schema.Key;
        if (key.Type != "int")
            return;

        // Without a name column the number's own text is the name: "17" leads to 17.
        var named = table.Header.Contains(SourceTable.NameColumn);
        foreach (var record in table.Records)
        {
            var cell = table.Cell(record, key.Name);
            var name = named ? table.Cell(record, SourceTable.NameColumn) : cell;
            try
            {
                if (name == "" || cell == "")
                    throw new FormatException("the row needs a name and a number");
                // The first row keeps a name that is used twice. Two names with one number pass
                // here and are caught in ReadRows.
                if (!table.Keys.TryAdd(name, (int)cells.Read(PlaceOf(table, record, key), key, cell)))
                    throw new FormatException($"'{name}' stands here twice");
            }
            catch (FormatException fault)
            {
                faults.Add(new TableFault(table.File, record.Line, named ? SourceTable.NameColumn : key.Name, fault.Message));
            }
        }
    }

    private void CheckHeader(SourceTable table)
    {
        // Only headings too many are reported. A column that the file lacks reads as empty cells.
        var known = table.Schema.Columns.SelectMany(Headings).Append(SourceTable.NameColumn).ToHashSet();
        foreach (var heading in table.Header)
        {
            if (!known.Contains(heading))
                faults.Add(new TableFault(table.File, 1, heading, "the table has no such column"));
        }
    }

    /// <summary>
    /// A text column has one heading for each language: Title with en and de becomes Title.en and
    /// Title.de.
    /// </summary>
    private IEnumerable<string> Headings(SchemaColumn column) => column.IsTextId ? texts.Languages.Select(language => Heading(column, language)) : [column.Name];

    private static string Heading(SchemaColumn column, string language) => $"{column.PropertyName}.{language}";

    private static string PlaceOf(SourceTable table, CsvRecord record, SchemaColumn column) => $"{table.File}:{record.Line}: {column.Name}";

    private void ReadRows(SourceTable table)
    {
        var keys = new HashSet<object>();
        foreach (var record in table.Records)
        {
            // The row exists before its cells do, because they are read from left to right and
            // ReadTexts needs the key, which is the first value.
            var row = new TableRow(table, record.Line, new object[table.Schema.Columns.Count]);
            for (var i = 0; i < row.Values.Length; i++)
                row.Values[i] = ReadCell(table, record, row, i);

            table.Rows.Add(row);
            if (!keys.Add(row.Values[0]))
                faults.Add(table.Fault(row, table.Schema.Key.Name, $"{row.Values[0]} stands here twice"));
            CheckPartners(table, row);
        }
    }

    private object ReadCell(SourceTable table, CsvRecord record, TableRow row, int index)
    {
        var column = table.Schema.Columns[index];
        if (column.IsTextId)
            return ReadTexts(table, record, row, column);

        try
        {
            var value = cells.Read(PlaceOf(table, record, column), column, table.Cell(record, column.Name));
            // Pack gives the size as it will be stored: ten whole numbers take 4 bytes for the
            // count and 40 for the values, 44 in all. A size equal to the limit passes.
            if (value is Array values && DatabaseWriter.Pack(values).Length is var size && size > ConfigUtil.MaxCellSize)
                throw new FormatException($"{size} bytes are more than a cell can hold ({ConfigUtil.MaxCellSize})");
            return value;
        }
        catch (FormatException fault)
        {
            faults.Add(table.Fault(row, column.Name, fault.Message));
            // The value of an empty cell takes the place of the bad one, so the row keeps the type
            // that later steps expect. This stands outside the try, so an empty cell must be
            // readable for the column.
            return cells.Read("", column, "");
        }
    }

    private int ReadTexts(SourceTable table, CsvRecord record, TableRow row, SchemaColumn column)
    {
        var translations = texts.Languages.Select(language => table.Cell(record, Heading(column, language)).ReplaceLineEndings("\n")).ToArray();
        // A row with no text in any language is allowed and gets -1; a text in only some languages
        // is a fault.
        if (translations.All(text => text == ""))
            return -1;

        foreach (var (language, text) in texts.Languages.Zip(translations))
        {
            if (text == "")
                faults.Add(table.Fault(row, Heading(column, language), "the text is missing in this language"));
            if (text.Contains('\t') || text.Contains("\n\n"))
                faults.Add(table.Fault(row, Heading(column, language), "a text can hold neither tabs nor empty lines"));
        }

        // This is the column's place among the text columns alone, from 0, which tells apart the
        // texts of one row.
        var place = table.Schema.Columns.Where(c => c.IsTextId).ToList().IndexOf(column);
        if (row.Values[0] is int key and >= 0 and < 1_000_000)
            return texts.Add(table.Number, key, place, translations);

        faults.Add(table.Fault(row, table.Schema.Key.Name, "rows with texts need numbers from 0 to 999999"));
        return -1;
    }

    private void CheckPartners(SourceTable table, TableRow row)
    {
        // Values of partner columns belong together by position. LevelUnlocks pairs ItemId and Num
        // with Zip, which would silently drop the third of three items beside two numbers.
        foreach (var column in table.Schema.Columns)
        {
            if (column.Partner != null && row.Ints(column.Name).Length != row.Ints(column.Partner).Length)
                faults.Add(table.Fault(row, column.Name, $"{row.Ints(column.Name).Length} values stand beside {row.Ints(column.Partner).Length} of {column.Partner}"));
        }
    }
}
