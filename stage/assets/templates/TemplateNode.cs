using System.Numerics;

namespace Stage;

/// <summary>One object of a template.</summary>
internal sealed class TemplateNode(string name, int parent, DataNode source)
{
    public readonly string Name = name;

    /// <summary>Number of the parent among the template's objects; -1 for a root.</summary>
    public readonly int Parent = parent;

    public readonly DataNode Source = source;
    public bool IsActive = true;
    public int? Layer;
    public string Tag = "";
    public bool IsStatic;
    public Vector3 Position;
    public Quaternion Rotation = Quaternion.Identity;
    public Vector3 Scale = Vector3.One;
    public RectPlace? Rect;

    /// <summary>The figure that the object is; its bones are below it from the start.</summary>
    public AssetReference? Model;

    /// <summary>The bone of the parent's model that the object hangs on.</summary>
    public string? Bone;
    public TemplateComponent[] Components = [];
}
