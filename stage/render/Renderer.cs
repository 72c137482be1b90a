using System.Numerics;

namespace Stage;

/// <summary>A component that draws something at its object's place.</summary>
public abstract class Renderer : Component
{
    private Material[] materials = [];
    private bool ownsMaterials;

    /// <summary>The first camera sees the renderer, or the last one no longer does.</summary>
    public event Action<bool>? VisibilityChanged;

    /// <summary>First by layer, then by order, then by the material's queue, then by depth; all kinds of renderers and canvases share these.</summary>
    public int SortingLayer { get; set; }

    public int SortingOrder { get; set; }

    public bool CastsShadow { get; set; }

    /// <summary>Values for this renderer alone, over those of its materials.</summary>
    [NoTemplate]
    public ShaderValues? Values { get; set; }

    /// <summary>The materials that other renderers may use too.</summary>
    public Material[] SharedMaterials
    {
        get => materials;
        set => (materials, ownsMaterials) = (value, false);
    }

    [NoTemplate]
    public Material? SharedMaterial
    {
        get => materials.Length > 0 ? materials[0] : null;
        set => SharedMaterials = value is null ? [] : [value, .. materials.Skip(1)];
    }

    /// <summary>This renderer's own materials: copied from the shared ones when first asked for, destroyed with the renderer.</summary>
    [NoTemplate]
    public Material[] Materials
    {
        get
        {
            if (!ownsMaterials)
                (materials, ownsMaterials) = ([.. materials.Select(m => new Material(m))], true);
            return materials;
        }
        set => SharedMaterials = value;
    }

    [NoTemplate]
    public Material? Material
    {
        get => Materials.Length > 0 ? Materials[0] : null;
        set => SharedMaterial = value;
    }

    /// <summary>The box around what is drawn, in the world.</summary>
    public abstract Bounds Bounds { get; }

    /// <summary>Puts what the camera shall draw into the queue; called for active renderers on the camera's layers.</summary>
    protected internal abstract void Draw(DrawQueue queue, Camera camera);

    /// <summary>Whether any camera saw the renderer in the last picture.</summary>
    public bool IsVisible { get; private set; }

    internal int Slot { get; set; }

    /// <summary>The last frame in which a camera saw the renderer.</summary>
    internal int SeenIn { get; set; } = -1;

    /// <summary>Whether the camera has to ask this renderer for its draws.</summary>
    protected internal virtual bool IsSeenBy(Camera camera, in Frustum frustum) => camera.Sees(SceneObject.Layer) && frustum.Overlaps(Bounds);

    internal void TellVisible(bool visible)
    {
        if (IsVisible == visible)
            return;
        IsVisible = visible;
        try
        {
            VisibilityChanged?.Invoke(visible);
        }
        catch (Exception e)
        {
            Guard.Report(this, e);
        }
    }

    internal override void Activated() => Renderers.Add(this);

    internal override void Deactivated()
    {
        Renderers.Remove(this);
        TellVisible(false);
    }

    protected internal override void Free()
    {
        if (ownsMaterials)
            foreach (var material in materials)
                DestroyNow(material);
    }

    /// <summary>Adds one draw for each material: for a part of the mesh each, and for the whole mesh where there are more materials than parts.</summary>
    private protected void AddSlots(DrawQueue queue, Camera camera, DrawItem item)
    {
        item.Values = Values;
        item.SortingLayer = SortingLayer;
        item.SortingOrder = SortingOrder;
        item.Depth = Vector3.Dot(Bounds.Center - camera.Transform.Position, camera.Transform.Forward);
        var parts = item.Mesh.Parts;
        for (var slot = 0; slot < materials.Length; slot++)
        {
            var material = materials[slot];
            if (!material)
                continue;
            item.Material = material;
            item.Queue = material.Queue;
            item.Part = slot < parts.Length ? parts[slot] : default;
            queue.Add(item);
        }
    }
}
