/*
 * Turns the data nodes of a template into values that can be made for each instance. ReadMembers
 * picks the members of a type, and Read chooses a form for each by the member's type: link, asset,
 * list, plain value or nested record, the last of which leads back into ReadMembers. The node list
 * is shared and searched by name and parent, so names, parents and models have to be filled in
 * before links and bones are read. A value that cannot be read gives null and a line in the
 * problems, and reading goes on, so one pass gathers many problems.
 */
using System.Globalization;
using System.Numerics;

namespace Stage;

/// <summary>Reads values of templates as the members ask for them.</summary>
/// <remarks>
/// Vectors are lists of numbers, or one number for all; a rotation has three degrees or four numbers; colours are "#rrggbb" or "#rrggbbaa";
/// enumerations are names, several joined by "|"; a number of bits may be a list of layer names; assets are named;
/// objects and components of the tree are paths, looked for below the object itself, then below its parent and so on up;
/// "bone:NAME" is a bone of the nearest figure.
/// </remarks>
internal sealed class TemplateValues(List<TemplateNode> nodes, List<string> problems)
{
    private const string BoneMark = "bone:";

    /// <summary>
    /// An explicit null in the data. It differs from a C# null out of Read, which means failure:
    /// this one is kept as a setting and clears the member.
    /// </summary>
    private static readonly TemplateValue nothing = new TemplateValue.Constant(null);

    /// <summary>
    /// Asset adds one entry for each call, so an asset named twice is here twice.
    /// </summary>
    public List<AssetReference> Assets { get; } = [];

    /// <summary>Every reference between objects of the tree.</summary>
    public List<(int Target, Type Type, DataNode Source)> Links { get; } = [];

    public string Text(DataNode source) => Read<string>(source) ?? "";

    /// <summary>
    /// The reference is listed even when the source is not text; its name is then empty and the
    /// problem is already noted.
    /// </summary>
    public AssetReference Asset(DataNode source, Type type)
    {
        var reference = new AssetReference(Text(source), type, source.Place);
        Assets.Add(reference);
        return reference;
    }

    /// <summary>Reads a value that is the same for all instances.</summary>
    public T? Read<T>(DataNode source)
    {
        if (TryReadPlain(typeof(T), source, out var value))
            return (T?)value;
        Refuse(source, typeof(T));
        return default;
    }

    /// <summary>
    /// Settings that fail are left out, so such a member keeps the value that the new object gives
    /// it. The owner is the index of the object that paths and bones are looked up from.
    /// </summary>
    public TemplateSetting[] ReadMembers(Type type, DataNode source, int owner)
    {
        var members = TemplateMembers.Of(type);
        // With a main member the list belongs to that member instead, and a list longer than the
        // members falls through to the problem below. Items are matched by position before failed
        // ones are dropped, so a bad first item does not move the second onto the first member.
        if (source.Kind == DataKind.List && members.Main is null && source.Items.Count <= members.All.Length)
            // A list gives the values in the order of the class: [0.5, 3] is a key of a curve.
            return [.. source.Items
                .Select((item, i) => (members.All[i], Value: Read(members.All[i].Type, item, owner)))
                .Where(static s => s.Value is not null)
                .Select(static s => new TemplateSetting(s.Item1, s.Value!))];
        if (source.Kind != DataKind.Record)
        {
            // The short forms: the main value alone, or true for a component as it comes.
            if (members.Main is { } main && Read(main.Type, source, owner) is { } alone)
                return [new TemplateSetting(main, alone)];
            // A plain true asks for no values, so it ends in an empty array without a problem.
            if (!source.IsTrue)
                problems.Add($"{source.Place}: {type.Name} takes a record of values");
            return [];
        }
        var settings = new List<TemplateSetting>(source.Members.Count);
        foreach (var (name, value) in source.Members)
        {
            // The empty name comes from TemplateExpander, which stores a short form that way when
            // it merges two components.
            var member = name.Length == 0 ? members.Main : members.Find(name);
            if (member is null)
                problems.Add($"{value.Place}: {type.Name} has no value \"{name}\" ({string.Join(", ", members.All.Select(static m => m.Name))})");
            else if (Read(member.Type, value, owner) is { } read)
                settings.Add(new TemplateSetting(member, read));
        }
        return [.. settings];
    }

    /// <summary>Null when the value cannot be read; the reason is among the problems.</summary>
    private TemplateValue? Read(Type type, DataNode source, int owner)
    {
        // The tests below compare exact types, so int? has to be read as int; the boxed int still
        // fits the nullable member.
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (source.Kind == DataKind.Null && !type.IsValueType)
            return nothing;
        // The order of these tests decides: object and component types become links before the
        // wider test for assets. A plain interface also counts as a link, to a component found by
        // that type.
        if (type == typeof(SceneObject) || type.IsAssignableTo(typeof(Component)) || type.IsInterface && !type.IsGenericType)
            return ReadLink(type, source, owner);
        if (type.IsAssignableTo(typeof(StageObject)))
            return ReadAsset(type, source);
        if (ElementOf(type) is { } element)
            return ReadList(type, element, source, owner);
        if (TryReadPlain(type, source, out var value))
            return new TemplateValue.Constant(value);
        if (type.IsDefined(typeof(TemplateRecordAttribute), false))
            return new TemplateValue.Record(type, ReadMembers(type, source, owner));
        return Refuse(source, type);
    }

    private TemplateValue? ReadLink(Type type, DataNode source, int owner)
    {
        if (source.Kind != DataKind.Text)
            return Refuse(source, type);
        if (source.Text.StartsWith(BoneMark, StringComparison.Ordinal))
            return ReadBone(type, source, owner);
        // From a button inside a panel, "icon" is tried among the button's children, then as the
        // button itself, then among the panel's children, then as the panel, and last among the
        // roots at -1. The nearest match wins.
        for (var at = owner; ; at = nodes[at].Parent)
        {
            if ((at < 0 ? ChildAt(-1, source.Text) : ChildAt(at, source.Text) ?? SelfAt(at, source.Text)) is { } found)
            {
                // Only the object is known to exist here, not that it has a component of the type;
                // the entry keeps what is needed to check that.
                Links.Add((found, type, source));
                return new TemplateValue.Link(found, type);
            }
            if (at < 0)
                break;
        }
        problems.Add($"{source.Place}: there is no object \"{source.Text}\"");
        return null;
    }

    /// <summary>
    /// Starts with the owner itself and goes up to the first object with a model. The bone's name
    /// is not checked here; Make looks it up and throws when it is missing.
    /// </summary>
    private TemplateValue.Bone? ReadBone(Type type, DataNode source, int owner)
    {
        for (var at = owner; at >= 0; at = nodes[at].Parent)
            if (nodes[at].Model is not null)
                return new TemplateValue.Bone(at, source.Text[BoneMark.Length..], type);
        problems.Add($"{source.Place}: there is no figure that could have \"{source.Text}\"");
        return null;
    }

    private int? SelfAt(int node, string path)
    {
        if (path == "." || path == nodes[node].Name)
            return node;
        var name = nodes[node].Name;
        // The slash must follow the name directly: for an object "door", "door/handle" goes on to
        // its child "handle", while "doorway/handle" does not match.
        return path.Length > name.Length && path[name.Length] == '/' && path.StartsWith(name, StringComparison.Ordinal) ? ChildAt(node, path[(name.Length + 1)..]) : null;
    }

    /// <summary>
    /// Follows the path one name at a time, where -1 as the start means the roots. Among siblings
    /// of the same name the first in the list is taken.
    /// </summary>
    private int? ChildAt(int node, string path)
    {
        int? at = node;
        foreach (var name in path.Split('/'))
        {
            var parent = at;
            var child = nodes.FindIndex(n => n.Parent == parent && n.Name == name);
            at = child < 0 ? null : child;
            if (at is null)
                return null;
        }
        return at;
    }

    private TemplateValue? ReadAsset(Type type, DataNode source)
    {
        if (source.Kind != DataKind.Text)
            return Refuse(source, type);
        return source.Text.Length == 0 ? nothing : new TemplateValue.Asset(Asset(source, type));
    }

    private TemplateValue? ReadList(Type type, Type element, DataNode source, int owner)
    {
        // A single value may stand for a list of one.
        List<DataNode> items = source.Kind == DataKind.List ? source.Items : [source];
        var read = new List<TemplateValue>(items.Count);
        // An item that cannot be read is dropped and later ones move up, so the result can be
        // shorter than the source.
        foreach (var item in items)
            if (Read(element, item, owner) is { } value)
                read.Add(value);
        return new TemplateValue.List(element, type.IsArray, [.. read]);
    }

    private static Type? ElementOf(Type type) =>
        type.IsArray ? type.GetElementType()
        : type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>) ? type.GetGenericArguments()[0]
        : null;

    /// <summary>
    /// Returns null so that a reader can note the problem and give up in one statement.
    /// </summary>
    private TemplateValue? Refuse(DataNode source, Type type)
    {
        problems.Add($"{source.Place}: {(source.Kind == DataKind.Text ? $"\"{source.Text}\"" : source.ToString())} is no {Plain(type)}");
        return null;
    }

    private static string Plain(Type type) =>
        type.IsEnum ? $"{type.Name} ({string.Join(", ", Enum.GetNames(type).Take(12))})"
        : type == typeof(string) ? "text"
        : type == typeof(bool) ? "true or false"
        : type == typeof(int) || type == typeof(long) ? "whole number"
        : type == typeof(float) || type == typeof(double) ? "number"
        : type.Name;

    /// <summary>
    /// Null stands for failure, which works because even false and 0 are boxed objects. For
    /// enumerations "A|B" becomes "A,B", the form that TryParse combines; a leading digit is
    /// refused because TryParse would accept a bare number. The test for a list on an int comes
    /// before the one for primitives, which would refuse it.
    /// </summary>
    private static bool TryReadPlain(Type type, DataNode source, out object? value)
    {
        value = null;
        if (type == typeof(string))
            value = source.Kind == DataKind.Text ? source.Text : null;
        else if (type == typeof(bool))
            value = source.Kind == DataKind.Bool ? source.IsTrue : null;
        else if (type.IsEnum)
            value = source.Kind == DataKind.Text
                && Enum.TryParse(type, source.Text.Replace('|', ','), out var named)
                && !char.IsAsciiDigit(source.Text.FirstOrDefault())
                ? named
                : null;
        else if (type == typeof(Color))
            value = ReadColor(source);
        else if (type == typeof(Color32))
            value = ReadColor(source) is { } color ? (Color32)color : null;
        else if (type == typeof(int) && source.Kind == DataKind.List)
            value = ReadMask(source);
        else if (type.IsPrimitive)
            value = ReadNumber(type, source);
        else
            value = ReadVector(type, source);
        return value is not null;
    }

    /// <summary>
    /// Whole numbers are converted from the text, so 2.5 for an int or 300 for a byte throws and is
    /// refused rather than rounded or cut.
    /// </summary>
    private static object? ReadNumber(Type type, DataNode source)
    {
        if (source.Kind != DataKind.Number)
            return null;
        try
        {
            return type == typeof(float) || type == typeof(double)
                ? Convert.ChangeType(source.Number, type, CultureInfo.InvariantCulture)
                : Convert.ChangeType(source.Text, type, CultureInfo.InvariantCulture);
        }
        catch (Exception e) when (e is FormatException or OverflowException or InvalidCastException)
        {
            return null;
        }
    }

    /// <summary>
    /// Sets one bit for each layer: layers 0 and 3 give 1 + 8 = 9. An empty list is a valid mask of
    /// 0, but one unknown name refuses the whole list.
    /// </summary>
    private static object? ReadMask(DataNode source)
    {
        var mask = 0;
        foreach (var item in source.Items)
        {
            if (item.Kind != DataKind.Text || LayerDef.Number(item.Text) is not (>= 0 and var layer))
                return null;
            mask |= 1 << layer;
        }
        return mask;
    }

    private static Color? ReadColor(DataNode source)
    {
        if (source.Kind == DataKind.Text)
            return Color.TryParse(source.Text, out var color) ? color : null;
        return Numbers(source) switch
        {
            [var r, var g, var b] => new Color(r, g, b),
            [var r, var g, var b, var a] => new Color(r, g, b, a),
            _ => null,
        };
    }

    /// <summary>
    /// The last resort of TryReadPlain: a type not listed here gives null, which lets Read go on to
    /// marked records. The count of numbers picks the form, so two numbers for a Vector3 leave z at
    /// 0, and any count without a form is refused.
    /// </summary>
    private static object? ReadVector(Type type, DataNode source)
    {
        var n = Numbers(source);
        if (type == typeof(Vector2))
            return n switch { [var all] => new Vector2(all), [var x, var y] => new Vector2(x, y), _ => null };
        if (type == typeof(Vector3))
            return n switch { [var all] => new Vector3(all), [var x, var y] => new Vector3(x, y, 0), [var x, var y, var z] => new Vector3(x, y, z), _ => null };
        if (type == typeof(Vector4))
            return n switch { [var all] => new Vector4(all), [var x, var y, var z, var w] => new Vector4(x, y, z, w), _ => null };
        if (type == typeof(Quaternion))
            return n switch { [var x, var y, var z] => Rotations.FromEuler(x, y, z), [var x, var y, var z, var w] => new Quaternion(x, y, z, w), _ => null };
        if (type == typeof(Rect))
            return n is [var left, var bottom, var width, var height] ? new Rect(left, bottom, width, height) : null;
        return null;
    }

    /// <summary>
    /// All or nothing: [1, "a", 3] gives an empty array, not [1, 3], which would pass for a
    /// Vector2. No caller has a form for an empty array, so it ends as a refusal.
    /// </summary>
    private static float[] Numbers(DataNode source)
    {
        if (source.Kind == DataKind.Number)
            return [(float)source.Number];
        return source.Items.TrueForAll(static i => i.Kind == DataKind.Number) ? [.. source.Items.Select(static i => (float)i.Number)] : [];
    }
}
