namespace BrixGame;

/// <summary>The translated texts behind the text ids of the tables.</summary>
internal static class ConfText
{
    private static readonly HashSet<int> missing = [];

    /// <summary>The text of an id that stands in this table and column.</summary>
    public static string Get(int id, string table, string column)
    {
        var text = Events.Language.Get.SafeInvoke(id) ?? "";
        // An id without a text comes back as its own digits.
        if (id != -1 && text.Length > 0 && (char.IsAsciiDigit(text[0]) || text[0] == '-') && text == id.ToString() && missing.Add(id))
            ConfigUtil.LogWarning($"{table}.{column}: text {id} does not exist in this language");
        return text;
    }
}
