/*
 * Turns parsed template data into a flat array of nodes that name their parent by index. AddObject
 * walks the data depth first and reads the values of the objects themselves; Finish then reads the
 * components and at last checks the links between objects. TemplateValues reads single values and
 * gathers links and assets on the way. Mistakes in the content go to the problem list and a
 * default or nothing takes their place, so one run can report several.
 */
using System.Numerics;

namespace Stage;

/// <summary>Turns a template's data into what instances are made from, and tells everything that is wrong in it.</summary>
/// <remarks>
/// An object is a record. Its own values are name, active, layer, tag, static, position, rotation, scale, rect, pivot and children,
/// model (the figure that it is) and bone (the one of its parent's model that it hangs on);
/// every other name is a component with its values: <c>{ "name": "coin", "rect": "top 60 60", "Image": { "Sprite": "coin.png", "Color": "#ffe9a0" } }</c>.
/// Several components of one type stand in a list.
/// </remarks>
public sealed class TemplateCompiler
{
    /// <summary>
    /// A parent stands before its children, so a parent index is smaller than the child's own.
    /// Template relies on this: it makes the objects in this order and looks up parents that exist
    /// already.
    /// </summary>
    private readonly List<TemplateNode> nodes = [];
    private readonly List<string> problems;
    private readonly TemplateValues values;

    private TemplateCompiler(List<string> problems)
    {
        this.problems = problems;
        // The node list is still empty here; AddObject fills it before the first component value
        // is read.
        values = new TemplateValues(nodes, problems);
    }

    /// <summary>Compiles a template whose nested templates have been put in already, see <see cref="TemplateExpander"/>.</summary>
    /// <param name="problems">Gets a line with file, line and reason for everything that was left out.</param>
    public static Template Compile(DataNode root, string name, List<string> problems)
    {
        var compiler = new TemplateCompiler(problems);
        // The index -1 marks a root, which Template hangs on the parent given for the instance.
        // The template's name serves when the root has no name of its own.
        compiler.AddObject(root, -1, name);
        return compiler.Finish(name);
    }

    /// <summary>Compiles a scene: a list of root objects.</summary>
    public static Template CompileScene(DataNode root, string name, List<string> problems)
    {
        var compiler = new TemplateCompiler(problems);
        // Only reported: a parsed node of another kind has no items, so the result is a scene
        // without objects.
        if (root.Kind != DataKind.List)
            problems.Add($"{root.Place}: a scene is a list of objects");
        foreach (var item in root.Items)
            compiler.AddObject(item, -1, "");
        return compiler.Finish(name);
    }

    private Template Finish(string name)
    {
        // Values last: they may point at any object of the tree.
        for (var i = 0; i < nodes.Count; i++)
            nodes[i].Components = ReadComponents(i);
        // The check looks at the components of the target, which may come after the object that
        // names it, so the loop above must be through with all nodes.
        foreach (var link in values.Links)
            CheckLink(link);
        return new Template(name, [.. nodes], [.. values.Assets]);
    }

    private void AddObject(DataNode source, int parent, string name)
    {
        var node = new TemplateNode(source["name"] is { } own ? values.Text(own) : name, parent, source);
        var index = nodes.Count;
        // Added before its children, so that the index taken above is the one they name as parent,
        // and before the check below, so that a faulty object still stands in the tree as an empty
        // one.
        nodes.Add(node);
        if (source.Kind != DataKind.Record)
        {
            problems.Add($"{source.Place}: an object is a record");
            return;
        }
        // Component names pass through here without effect, as ReadOwnValue has no case for them;
        // ReadComponents takes them up later.
        foreach (var (key, value) in source.Members)
            ReadOwnValue(node, key, value);
        // Waits for the loop to end, because "pivot" may stand before "rect" in the data and would
        // be overwritten. WithPivot moves the position along so that the rectangle stays where it
        // is: "center 200 80" with pivot 0 0 gets the position -100 -40.
        if (source["pivot"] is { } pivot)
            node.Rect = (node.Rect ?? RectPlace.Default).WithPivot(values.Read<Vector2>(pivot));
        foreach (var child in source["children"]?.Items ?? [])
            AddObject(child, index, "");
    }

    private void ReadOwnValue(TemplateNode node, string key, DataNode value)
    {
        switch (key)
        {
            case "active":
                node.IsActive = values.Read<bool>(value);
                break;
            case "layer":
                node.Layer = ReadLayer(value);
                break;
            case "tag":
                node.Tag = values.Text(value);
                break;
            case "static":
                node.IsStatic = values.Read<bool>(value);
                break;
            case "position":
                node.Position = values.Read<Vector3>(value);
                break;
            case "rotation":
                node.Rotation = values.Read<Quaternion>(value);
                break;
            case "scale":
                node.Scale = values.Read<Vector3>(value);
                break;
            case "rect":
                node.Rect = ReadRect(value);
                break;
            case "model":
                node.Model = values.Asset(value, typeof(Model));
                break;
            case "bone":
                node.Bone = values.Text(value);
                break;
            // A proper list matches no case here; AddObject goes through it once the object's own
            // values are read.
            case "children" when value.Kind != DataKind.List:
                problems.Add($"{value.Place}: children are a list");
                break;
            // Both names should be gone before compiling. One that is left is reported, and the
            // rest of the object is still compiled.
            case "template" or "set":
                problems.Add($"{value.Place}: the template \"{node.Source["template"]?.Text}\" was not put in");
                break;
        }
    }

    private int ReadLayer(DataNode value)
    {
        // A number is taken as the layer itself, without a look at the layer names.
        if (value.Kind == DataKind.Number)
            return values.Read<int>(value);
        var layer = LayerDef.Number(values.Text(value));
        if (layer < 0)
            problems.Add($"{value.Place}: there is no layer \"{value.Text}\"");
        // An unknown name comes back negative, is reported, and puts the object on layer 0.
        // Without a "layer" member this method is not called, and Layer stays unset.
        return Math.Max(layer, 0);
    }

    private RectPlace ReadRect(DataNode value)
    {
        // Text that TryParse refuses falls through to the message below, since its kind is not
        // Record either.
        if (value.Kind == DataKind.Text && RectPlace.TryParse(value.Text, out var place))
            return place;
        if (value.Kind != DataKind.Record)
        {
            problems.Add($"{value.Place}: \"{value.Text}\" is no rectangle; write for example \"center 200 80\", \"top 200 80 0 -20\", \"fill 10\" or \"fill-bottom 60\"");
            return RectPlace.Default;
        }
        // Members that are not given keep the default: 100 by 100, centred in the parent.
        place = RectPlace.Default;
        foreach (var (key, item) in value.Members)
        {
            var vector = values.Read<Vector2>(item);
            switch (key)
            {
                case "anchors":
                    place = place with { AnchorMin = vector, AnchorMax = vector };
                    break;
                case "anchorMin":
                    place = place with { AnchorMin = vector };
                    break;
                case "anchorMax":
                    place = place with { AnchorMax = vector };
                    break;
                // Set without the shift that WithPivot makes, so "at" is the position of this very
                // pivot, whichever of the two comes first. A "pivot" on the object itself is
                // applied afterwards and does shift the position.
                case "pivot":
                    place = place with { Pivot = vector };
                    break;
                case "size":
                    place = place with { SizeDelta = vector };
                    break;
                case "at":
                    place = place with { AnchoredPosition = vector };
                    break;
                default:
                    problems.Add($"{item.Place}: a rectangle has no \"{key}\"");
                    break;
            }
        }
        return place;
    }

    private TemplateComponent[] ReadComponents(int index)
    {
        var found = new List<TemplateComponent>();
        foreach (var (key, value) in nodes[index].Source.Members)
        {
            if (TemplateExpander.IsOwnValue(key))
                continue;
            // Transforms cannot be named, as an object has one from the start; position, rotation,
            // scale and rect set it.
            if (ComponentTypes.Find(key) is not { } type || type.IsAssignableTo(typeof(Transform)))
            {
                problems.Add($"{value.Place}: there is no component \"{key}\"");
                continue;
            }
            // A list stands for several components, so two records give two of them. If the type
            // has a main member, the whole list goes to a single component instead.
            if (value.Kind == DataKind.List && TemplateMembers.Of(type).Main is null)
                foreach (var one in value.Items)
                    found.Add(new TemplateComponent(type, values.ReadMembers(type, one, index)));
            else
                found.Add(new TemplateComponent(type, values.ReadMembers(type, value, index)));
        }
        // The order must be kept: Template gives the settings at index i to the object's component
        // at i + 1, behind the Transform.
        return [.. found];
    }

    private void CheckLink((int Target, Type Type, DataNode Source) link)
    {
        // An object is itself a SceneObject and has a transform, so such links need no component
        // on the target.
        if (link.Type == typeof(SceneObject) || typeof(Transform).IsAssignableFrom(link.Type))
            return;
        // A component of a derived class satisfies a link to its base class. A link that fails is
        // only reported; its setting stays in the template.
        if (!Array.Exists(nodes[link.Target].Components, c => link.Type.IsAssignableFrom(c.Type)))
            problems.Add($"{link.Source.Place}: \"{link.Source.Text}\" has no {link.Type.Name}");
    }
}
