namespace Stage;

/// <summary>Puts nested templates into the templates that name them.</summary>
/// <remarks>
/// An object with <c>"template": "ui-button"</c> is a copy of that template's root. Its own values and components go over those of the copy, value by value;
/// null takes a component away; its children follow those of the copy; and <c>"set": { "icon/badge": { … } }</c> does the same to objects inside.
/// </remarks>
public sealed class TemplateExpander(Func<string, DataNode?> find, List<string> problems)
{
    private readonly List<string> open = [];

    /// <summary>Whether a name in an object's record is a value of the object itself, not a component.</summary>
    public static bool IsOwnValue(string key) =>
        key is "name" or "active" or "layer" or "tag" or "static" or "position" or "rotation" or "scale" or "rect" or "pivot" or "model" or "bone" or "children" or "template" or "set";

    /// <summary>The names of all templates that were put in so far.</summary>
    public HashSet<string> Used { get; } = [];

    public DataNode Expand(DataNode source)
    {
        if (source.Kind == DataKind.List)
            return Copy(source, source.Items.Select(Expand));
        if (source.Kind != DataKind.Record)
            return source;

        var own = new DataNode(DataKind.Record, source.File, source.Line);
        foreach (var (key, value) in source.Members)
            if (key is not ("template" or "set"))
                own.Members[key] = key == "children" ? Expand(value) : value;
        if (source["template"] is not { } name)
            return own;

        var result = FindRoot(name) is { } root ? Merge(root, own) : own;
        foreach (var (path, change) in source["set"]?.Members ?? [])
            SetAt(result, path, Expand(change));
        return result;
    }

    private DataNode? FindRoot(DataNode name)
    {
        if (open.Contains(name.Text))
        {
            problems.Add($"{name.Place}: the template \"{name.Text}\" holds itself");
            return null;
        }
        if (find(name.Text) is not { } found)
        {
            problems.Add($"{name.Place}: there is no template \"{name.Text}\"");
            return null;
        }
        Used.Add(name.Text);
        open.Add(name.Text);
        var root = Expand(found);
        open.RemoveAt(open.Count - 1);
        if (found["name"] is null)
            root.Members["name"] = new DataNode(DataKind.Text, found.File, found.Line) { Text = name.Text };
        return root;
    }

    private void SetAt(DataNode root, string path, DataNode change)
    {
        var list = root["children"]?.Items;
        var parts = path.Split('/');
        for (var i = 0; i < parts.Length; i++)
        {
            var index = list?.FindIndex(child => child["name"]?.Text == parts[i]) ?? -1;
            if (index < 0)
            {
                problems.Add($"{change.Place}: the template has no object \"{path}\"");
                return;
            }
            if (i < parts.Length - 1)
                list = list![index]["children"]?.Items;
            else if (change.Kind == DataKind.Null)
                list!.RemoveAt(index);
            else
                list![index] = Merge(list[index], change);
        }
    }

    /// <summary>A copy of an object's record with the values of another over its own.</summary>
    private static DataNode Merge(DataNode below, DataNode above)
    {
        var result = Copy(below);
        foreach (var (key, value) in above.Members)
        {
            if (value.Kind == DataKind.Null)
                result.Members.Remove(key);
            else if (key == "children" && result[key] is { } children)
                result.Members[key] = Copy(children, [.. children.Items, .. value.Items]);
            else if (!IsOwnValue(key) && result[key] is { } component && component.Kind != DataKind.List)
                result.Members[key] = MergeValues(component, value);
            else
                result.Members[key] = value;
        }
        return result;
    }

    private static DataNode MergeValues(DataNode below, DataNode above)
    {
        var result = AsRecord(below);
        foreach (var (key, value) in AsRecord(above).Members)
            result.Members[key] = value;
        return result;
    }

    /// <summary>The short form of a component as a record: its main value has the empty name.</summary>
    private static DataNode AsRecord(DataNode component)
    {
        if (component.Kind == DataKind.Record)
            return Copy(component);
        var record = new DataNode(DataKind.Record, component.File, component.Line);
        if (!component.IsTrue)
            record.Members[""] = component;
        return record;
    }

    private static DataNode Copy(DataNode source, IEnumerable<DataNode>? items = null)
    {
        var copy = new DataNode(source.Kind, source.File, source.Line) { Text = source.Text };
        copy.Items.AddRange(items ?? source.Items);
        foreach (var (key, value) in source.Members)
            copy.Members.Add(key, value);
        return copy;
    }
}
