using System.Globalization;
using System.Reflection;

namespace BrixEngine.Implement;

/// <summary>Prepares the JSON reader for act files, and turns delimited texts into values.</summary>
public static class JsonUtil
{
    /// <summary>Teaches the reader the text forms of vectors and rotations.</summary>
    public static void InitJson()
    {
        Json.RegisterText(Vector3Jason.SerilizeVector3, Vector3Jason.DserializeVector3);
        Json.RegisterText(QuaternionJason.SerilizeQuaternion, QuaternionJason.DserializeQuaternion);
    }

    public static PropertyInfo[] GetProperties(object obj) => obj.GetType().GetProperties();

    /// <summary>The declared type of a public field.</summary>
    public static Type? GetPropertyType(object obj, string name) => obj.GetType().GetField(name)?.FieldType;

    /// <summary>The pieces between the separators, empty ones included; none for an empty text.</summary>
    public static string[] StringToStringArray(string s, char splitchar = '|') => s.Length == 0 ? [] : s.Split(splitchar);

    public static string StringArrayToString(string[] array) => string.Join('|', array);

    public static string ArrayToString<T>(T[]? array) =>
        array is null ? "" : string.Join(',', array.Select(static item => Convert.ToString(item, CultureInfo.InvariantCulture)));

    /// <summary>The numbers or texts between the separators; fractions rounded to that many places.</summary>
    public static T[] StringToArray<T>(string s, char splitchar, int precision) =>
        Array.ConvertAll(StringToStringArray(s, splitchar), piece => (T)Read(piece, typeof(T), precision));

    public static void SaveText(string text, string path) => EngineFileUtil.SaveText(text, path);

    public static string ReadText(string path) => EngineFileUtil.ReadText(path);

    /// <summary>The file's content as maps, lists and scalars.</summary>
    public static object? ReadJsonObject(string path) => Json.Parse(ReadText(path));

    /// <summary>The cell of a text table as a value of that type; an empty cell is none, unless texts are asked for.</summary>
    public static object? ConvertData(string text, Type type)
    {
        if (type == typeof(string))
            return text;

        if (text.Length == 0)
            return null;

        if (type == typeof(string[]))
            return StringToStringArray(text);

        if (type == typeof(float[]))
            return StringToArray<float>(text, ',', 2);

        if (type == typeof(int[]))
            return StringToArray<int>(text, ',', 2);

        if (type == typeof(bool))
            return text != "0" && !text.Equals("false", StringComparison.OrdinalIgnoreCase);

        return type == typeof(int) || type == typeof(short) || type == typeof(float) || type == typeof(double)
            ? Convert.ChangeType(text, type, CultureInfo.InvariantCulture)
            : text;
    }

    private static object Read(string piece, Type type, int precision)
    {
        if (type == typeof(string))
            return piece;

        if (type == typeof(int))
            return int.Parse(piece, CultureInfo.InvariantCulture);

        var rounded = Math.Round((double)float.Parse(piece, CultureInfo.InvariantCulture), precision);
        return Convert.ChangeType(rounded, type, CultureInfo.InvariantCulture);
    }
}
