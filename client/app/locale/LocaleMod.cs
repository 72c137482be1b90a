using System.Globalization;
using BrixEngine.Implement;
using Stage;

namespace BrixGame;

/// <summary>The words that the player reads, by key, in the language of this run.</summary>
public class LocaleMod : BrixModule
{
    /// <summary>The texts by key. Scripts may put another table here.</summary>
    public static Dictionary<string, string> localeValues = [];

    /// <summary>Adds the texts of a language file.</summary>
    public static void AddLanguageResource(string? text, char split) => KeyTexts.Read(text, split, localeValues);

    public static string GetStringByKey(string key) => localeValues.GetValueOrDefault(key, "");

    public static string GetStringByKey(string key, IReadOnlyList<string> param) => KeyTexts.Insert(GetStringByKey(key), param);

    /// <summary>The text with the values in its placeholders. A missing text shows its key.</summary>
    public static string GetString(string key, params object?[]? values) =>
        GetStringByKey(key) is { Length: > 0 } text ? GetStringFromTable(text, values) : key;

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
}
