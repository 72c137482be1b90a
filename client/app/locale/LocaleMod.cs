using System.Globalization;
using System.Text.RegularExpressions;
using BrixEngine.Implement;
using Stage;

namespace BrixGame;

/// <summary>The words that the player reads, by key, in the language of this run.</summary>
[ForScripts]
public partial class LocaleMod : BrixModule
{
    /// <summary>The texts by key. Scripts may put another table here.</summary>
    public static Dictionary<string, string> localeValues = [];

    // Segments between the second one and the number mean nothing.
    [GeneratedRegex(@"(?<format>\$)?\{((?<table>[^,}]*),)?((?<column>[^,}]*),)?([^,}]*,)*(?<id>[^,}]*)\}(?(format)(?<number>[^$]*)\$)")]
    private static partial Regex TableValue { get; }

    /// <summary>Adds the texts of a language file.</summary>
    public static void AddLanguageResource(string? text, char split) => KeyTexts.Read(text, split, localeValues);

    public static string GetStringByKey(string key) => localeValues.GetValueOrDefault(key, "");

    public static string GetStringByKey(string key, IReadOnlyList<string> param) => KeyTexts.Insert(GetStringByKey(key), param);

    /// <summary>The text with the values in its placeholders. A missing text shows its key.</summary>
    public static string GetString(string key, params object?[]? values) =>
        GetStringByKey(key) is { Length: > 0 } text ? GetStringFromTable(text, values) : key;

    /// <summary>The same for what may be said before the texts are loaded: then the standard text serves.</summary>
    public static string GetTextOr(string key, string standard, params object?[]? values) =>
        GetStringFromTable(GetStringByKey(key) is { Length: > 0 } text ? text : standard, values);

    /// <summary>The text with the values in its placeholders; a text whose placeholders do not fit stays as it is.</summary>
    public static string GetStringFromTable(string message, params object?[]? values)
    {
        if (values is not { Length: > 0 })
            return message;

        try
        {
            return string.Format(CultureInfo.InvariantCulture, message, values);
        }
        catch (FormatException e)
        {
            Log.Error($"The text \"{message}\" does not fit its {values.Length} values: {e.Message}");
            return message;
        }
    }

    /// <summary>A number of bytes as megabytes, such as "1.5 MB".</summary>
    public static string BytesChange(int bytes) =>
        string.Create(CultureInfo.InvariantCulture, $"{bytes / (1024f * 1024):0.##} MB");

    /// <summary>The number as image keys of its digits.</summary>
    public static string getCombat(int number) =>
        string.Concat(number.ToString(CultureInfo.InvariantCulture).Select(static digit => ":ZL" + digit));

    /// <summary>Finds the places in a text where values of configuration tables belong.</summary>
    public static List<FormatInfo> ParseFormatInfo(string data) => [.. TableValue.Matches(data).Select(static match => new FormatInfo
    {
        TableName = match.Groups["table"].Value,
        ColumnName = match.Groups["column"].Value,
        ID = int.Parse(match.Groups["id"].Value, CultureInfo.InvariantCulture),
        NeedNumberFormat = match.Groups["format"].Success,
        NumberFormatID = match.Groups["number"] is { Success: true, Value: var number } ? int.Parse(number, CultureInfo.InvariantCulture) : 0,
    })];
}
