/*
 * Turns JSON text into objects by reflection and back. Fill and Parse both start from a
 * JsonDocument: Fill sets members through Read, which hands objects to ReadObject and lists to
 * ReadList and so recurses, while Parse builds untyped maps and lists with Tree. Write walks a
 * value the other way and passes one property filter down to all levels. Both directions share the
 * static tables of class names and text forms, so RegisterType and RegisterText must have run
 * before a text or value that relies on them is handled.
 */
using System.Collections;
using System.Globalization;
using System.Reflection;
using System.Text;
using System.Text.Json;

namespace BrixEngine.Implement;

/// <summary>
/// Reads and writes JSON with objects of different classes in it: an object's "$type" names its class. Only registered
/// classes can be named, since such files are downloaded.
/// </summary>
public static class Json
{
    private const string TypeKey = "$type";

    /// <summary>
    /// Neither table is locked, so registering must not overlap with reading or writing on another
    /// thread.
    /// </summary>
    private static readonly Dictionary<string, Type> types = [];
    private static readonly Dictionary<Type, (Func<object, string> Write, Func<string, object> Read)> textForms = [];
    private static readonly JsonDocumentOptions options = new() { AllowTrailingCommas = true, CommentHandling = JsonCommentHandling.Skip };

    /// <summary>Lets files name the class. A name that is there already gets the new class.</summary>
    public static void RegisterType(string name, Type type) => types[name] = type;

    /// <summary>Makes values of a type stand as strings, wherever they occur.</summary>
    public static void RegisterText<T>(Func<T, string> write, Func<string, T> read)
        where T : struct => textForms[typeof(T)] = (value => write((T)value), text => read(text));

    /// <summary>Sets the public members that the text names, whatever their case; others keep their values.</summary>
    /// <exception cref="JsonException">The text is no JSON object, names no registered class, or a value does not fit its member.</exception>
    public static void Fill(object target, string text)
    {
        using var document = JsonDocument.Parse(text, options);
        // The target exists already, so a "$type" at the root has no effect; it matters for nested
        // objects only.
        Fill(target, document.RootElement);
    }

    /// <summary>The text as maps, lists and scalars; none for an empty text.</summary>
    public static object? Parse(string text)
    {
        if (string.IsNullOrWhiteSpace(text))
            return null;

        using var document = JsonDocument.Parse(text, options);
        // Tree copies everything out, so the result outlives the disposed document.
        return Tree(document.RootElement);
    }

    /// <summary>Writes maps, lists, scalars, and the public properties of other objects except those with a left-out hint.</summary>
    public static string Write(object? value, bool readOnlyToo = false, params JsonFieldTypes[] leftOut)
    {
        using var buffer = new MemoryStream();
        // The writer has a scope of its own because disposing it flushes the last bytes into the
        // buffer, which is read right after. The encoder leaves characters such as < and non-ASCII
        // letters unescaped.
        using (var writer = new Utf8JsonWriter(buffer, new JsonWriterOptions { Encoder = System.Text.Encodings.Web.JavaScriptEncoder.UnsafeRelaxedJsonEscaping }))
            Write(writer, value, property => (readOnlyToo || property.CanWrite) && !IsLeftOut(property, leftOut));

        // GetBuffer returns the whole backing array, which can be longer than what was written,
        // hence the explicit length.
        return Encoding.UTF8.GetString(buffer.GetBuffer(), 0, (int)buffer.Length);
    }

    /// <summary>
    /// Null means that a property has no hint, so listing Null in leftOut leaves nothing out.
    /// </summary>
    private static bool IsLeftOut(PropertyInfo property, JsonFieldTypes[] leftOut) =>
        leftOut.Length > 0 && JsonFieldAttribute.GetFieldFlag(property) is var hint && hint != JsonFieldTypes.Null && leftOut.Contains(hint);

    private static void Fill(object target, JsonElement json)
    {
        if (json.ValueKind != JsonValueKind.Object)
            throw new JsonException($"{target.GetType().Name} needs an object, not {json.ValueKind}");

        const BindingFlags anyCase = BindingFlags.Public | BindingFlags.Instance | BindingFlags.IgnoreCase;
        foreach (var entry in json.EnumerateObject())
        {
            // CanWrite is also true for a private setter, so such properties are filled too. Names
            // without a member are skipped silently.
            if (target.GetType().GetProperty(entry.Name, anyCase) is { CanWrite: true } property)
                property.SetValue(target, Read(entry.Value, property.PropertyType, entry.Name));
            else if (target.GetType().GetField(entry.Name, anyCase) is { } field)
                field.SetValue(target, Read(entry.Value, field.FieldType, entry.Name));
        }
    }

    private static object? Read(JsonElement json, Type type, string member)
    {
        // An int? is read as an int; reflection accepts the boxed int for either.
        type = Nullable.GetUnderlyingType(type) ?? type;
        try
        {
            // The order of the cases counts: null comes before any type test, and a registered
            // text form before enum names. What is left goes through Convert, so "7" fits an int,
            // 2.5 becomes 2 and 3.5 becomes 4 (halves go to the even number), and 300 for a byte
            // overflows and is reported as a JsonException.
            return json.ValueKind switch
            {
                JsonValueKind.Null => null,
                _ when type == typeof(object) => Tree(json),
                JsonValueKind.Array when type.IsAssignableTo(typeof(IList)) => ReadList(json, type, member),
                // Scalars and lists have no members that an object could set.
                JsonValueKind.Object when Type.GetTypeCode(type) == TypeCode.Object && !type.IsAssignableTo(typeof(IList)) => ReadObject(json, type, member),
                JsonValueKind.String when textForms.TryGetValue(type, out var form) => form.Read(json.GetString()!),
                JsonValueKind.String when type.IsEnum => Enum.Parse(type, json.GetString()!, ignoreCase: true),
                _ when type.IsEnum => Enum.ToObject(type, json.GetInt64()),
                _ => Convert.ChangeType(Tree(json), type, CultureInfo.InvariantCulture),
            };
        }
        catch (Exception e) when (e is FormatException or InvalidCastException or OverflowException or ArgumentException or InvalidOperationException)
        {
            // A JsonException from a nested value is not caught above, so the message names the
            // innermost member that failed.
            throw new JsonException($"{member} cannot be {json.GetRawText()}: {e.Message}", e);
        }
    }

    private static object ReadObject(JsonElement json, Type type, string member)
    {
        // Comes before the "$type" test, so in a map that name is an ordinary key. The class needs
        // its value type as second generic argument and must accept string keys; a repeated key
        // keeps its last value.
        if (typeof(IDictionary).IsAssignableFrom(type))
        {
            var map = (IDictionary)Activator.CreateInstance(type)!;
            foreach (var entry in json.EnumerateObject())
                map[entry.Name] = Read(entry.Value, type.GetGenericArguments()[1], entry.Name);

            return map;
        }

        if (json.TryGetProperty(TypeKey, out var name))
        {
            // Being registered is not enough: the class must also fit the member. Unknown names,
            // and classes of another family, end in the exception.
            type = types.GetValueOrDefault(name.GetString() ?? "") is { } registered && registered.IsAssignableTo(type)
                ? registered
                : throw new JsonException($"{member} cannot be a {name}");
        }

        // Also true for interfaces. Such members need a "$type", while a concrete class can do
        // without.
        if (type.IsAbstract)
            throw new JsonException($"{member} does not say what kind of {type.Name} it is");

        // A nested object is built anew, never merged into the one the member held; what the text
        // leaves out gets the new object's defaults. Classes need a public parameterless
        // constructor.
        var value = Activator.CreateInstance(type)!;
        Fill(value, json);
        return value;
    }

    private static object ReadList(JsonElement json, Type type, string member)
    {
        var itemType = type.IsArray ? type.GetElementType()! : type.GetGenericArguments()[0];
        // Items are gathered in a List first because an array needs its length up front. A null
        // item for a value type such as int is refused by the list and ends as a JsonException.
        var list = (IList)Activator.CreateInstance(typeof(List<>).MakeGenericType(itemType))!;
        foreach (var item in json.EnumerateArray())
            list.Add(Read(item, itemType, member));

        if (!type.IsArray)
            return list;

        var array = Array.CreateInstance(itemType, list.Count);
        list.CopyTo(array, 0);
        return array;
    }

    /// <summary>
    /// Whole numbers come out as long and others as double, so 5 must be unboxed as long, not int.
    /// A name that occurs twice in one object makes ToDictionary throw.
    /// </summary>
    private static object? Tree(JsonElement json) => json.ValueKind switch
    {
        JsonValueKind.Object => json.EnumerateObject().ToDictionary(entry => entry.Name, entry => Tree(entry.Value)),
        JsonValueKind.Array => json.EnumerateArray().Select(Tree).ToList(),
        JsonValueKind.String => json.GetString(),
        JsonValueKind.Number => json.TryGetInt64(out var whole) ? (object)whole : json.GetDouble(),
        JsonValueKind.True => true,
        JsonValueKind.False => false,
        _ => null,
    };

    private static void Write(Utf8JsonWriter writer, object? value, Func<PropertyInfo, bool> isWritten)
    {
        // Strings and maps are enumerable as well, so their cases must stand before the list case.
        // Values must not contain themselves, as nothing here detects a cycle.
        switch (value)
        {
            case null:
                writer.WriteNullValue();
                break;
            case string text:
                writer.WriteStringValue(text);
                break;
            case bool or int or long or short or byte or float or double or decimal or uint or ulong:
                // NaN and infinities have no JSON number and make the serializer throw.
                JsonSerializer.Serialize(writer, value, value.GetType());
                break;
            case Enum:
                // Enums are written as numbers, which Read accepts as well as names.
                writer.WriteNumberValue(Convert.ToInt64(value, CultureInfo.InvariantCulture));
                break;
            case IDictionary map:
                writer.WriteStartObject();
                foreach (DictionaryEntry entry in map)
                {
                    writer.WritePropertyName(Convert.ToString(entry.Key, CultureInfo.InvariantCulture)!);
                    Write(writer, entry.Value, isWritten);
                }

                writer.WriteEndObject();
                break;
            case IEnumerable list:
                writer.WriteStartArray();
                foreach (var item in list)
                    Write(writer, item, isWritten);

                writer.WriteEndArray();
                break;
            default:
                WriteOther(writer, value, isWritten);
                break;
        }
    }

    private static void WriteOther(Utf8JsonWriter writer, object value, Func<PropertyInfo, bool> isWritten)
    {
        if (textForms.TryGetValue(value.GetType(), out var form))
        {
            writer.WriteStringValue(form.Write(value));
            return;
        }

        writer.WriteStartObject();
        // The search goes by exact class; for an unregistered one the default entry's key is null
        // and no "$type" is written. Such an object cannot be read back into an abstract member.
        if (types.FirstOrDefault(entry => entry.Value == value.GetType()).Key is { } name)
            writer.WriteString(TypeKey, name);

        foreach (var property in value.GetType().GetProperties(BindingFlags.Public | BindingFlags.Instance))
        {
            // An indexer has no value without an index, so it is passed over. Public fields are
            // not visited at all, although Fill sets them.
            if (property.GetIndexParameters().Length > 0 || !isWritten(property))
                continue;

            writer.WritePropertyName(property.Name);
            Write(writer, property.GetValue(value), isWritten);
        }

        writer.WriteEndObject();
    }
}
