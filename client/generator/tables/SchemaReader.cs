/*
 * Parses the line-based table schema into SchemaTable objects, each holding its columns. Read cuts
 * every line into a remark after # and words; a line whose first word is "table" starts a table,
 * and any other line with words is a column of the latest table. ReadTable and ReadColumn check
 * the words and throw a SchemaException with the line number on anything unexpected.
 */
namespace Generator.Tables;

/// <summary>Reads the schema of the tables. How it is written stands at the top of the schema itself.</summary>
public static class SchemaReader
{
    /// <summary>
    /// Types are matched as whole words, so an array type must be written without a space before
    /// its brackets.
    /// </summary>
    private static readonly string[] types = ["int", "long", "float", "bool", "text", "textid", "int[]", "float[]", "text[]"];
    private static readonly string[] operations = ["array", "Get", "GetConfig", "GetConfigByColumn"];

    /// <summary>All tables, in the order of the schema.</summary>
    public static List<SchemaTable> Read(string text)
    {
        var tables = new List<SchemaTable>();
        var comment = "";
        var line = 0;

        foreach (var written in text.Split('\n'))
        {
            line++;
            var hash = written.IndexOf('#');
            var meaning = hash < 0 ? "" : written.Substring(hash + 1).Trim();
            // Commas and parentheses count as spaces: "table Item scripts (Get, array)" gives the
            // words table, Item, scripts, Get and array. Splitting at \r copes with Windows line
            // ends.
            var words = (hash < 0 ? written : written.Substring(0, hash)).Split([' ', '\t', '\r', ',', '(', ')'], StringSplitOptions.RemoveEmptyEntries);

            if (words.Length == 0)
            {
                // Only the last line before the table counts: each further comment line replaces
                // the one above, and a blank line clears it.
                comment = meaning;
            }
            else if (words[0] == "table")
            {
                tables.Add(ReadTable(words, line, comment));
            }
            else
            {
                if (tables.Count == 0)
                    throw new SchemaException(line, "a column stands before the first table");

                tables[tables.Count - 1].Columns.Add(ReadColumn(words, line, meaning));
            }
        }

        // Columns follow their table's line, so an empty table can only be recognised once
        // everything is read.
        foreach (var table in tables)
        {
            if (table.Columns.Count == 0)
                throw new SchemaException(table.Line, $"{table.Name} has no columns");
        }

        return tables;
    }

    private static SchemaTable ReadTable(string[] words, int line, string meaning)
    {
        if (words.Length < 2)
            throw new SchemaException(line, "a table needs a name");

        var table = new SchemaTable(words[1], line) { Meaning = meaning };
        var next = 2;
        if (next < words.Length && words[next] == "preloaded")
        {
            table.Preloaded = true;
            next++;
        }

        // Everything after "scripts" is taken as an operation, so "preloaded" has to stand before
        // it.
        if (next < words.Length && words[next] == "scripts")
            table.ScriptOperations.AddRange(words.Skip(next + 1));
        else if (next < words.Length)
            throw new SchemaException(line, $"'{words[next]}' means nothing here");

        foreach (var operation in table.ScriptOperations)
        {
            if (!operations.Contains(operation))
                throw new SchemaException(line, $"scripts know no operation {operation}: {string.Join(", ", operations)}");
        }

        return table;
    }

    private static SchemaColumn ReadColumn(string[] words, int line, string meaning)
    {
        if (words.Length < 2 || !types.Contains(words[1]))
            throw new SchemaException(line, $"the column {words[0]} needs a type: {string.Join(", ", types)}");
        // Both sides must agree: "_title textid" and "price int" pass, while "title textid" and
        // "_price int" throw.
        if (words[1] == "textid" != (words[0][0] == '_'))
            throw new SchemaException(line, $"{words[0]}: text ids, and only they, have names that begin with _");

        var column = new SchemaColumn(words[0], words[1]) { Meaning = meaning };
        // The options may come in any order. "->" and "with" also consume the word after them;
        // without one they fall through to the error.
        for (var i = 2; i < words.Length; i++)
        {
            if (words[i] == "scripts")
                column.ForScripts = true;
            else if (words[i] == "->" && i + 1 < words.Length)
                column.Target = words[++i];
            else if (words[i] == "with" && i + 1 < words.Length)
                column.Partner = words[++i];
            else
                throw new SchemaException(line, $"'{words[i]}' means nothing here");
        }

        return column;
    }
}
