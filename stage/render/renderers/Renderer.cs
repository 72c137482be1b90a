using System.Numerics;

namespace Stage;

/// <summary>A component that draws something at its object's place.</summary>
public abstract class Renderer : Component
{
    private Material[] materials = [];

    /// <summary>The middle of its bounds for the camera that is drawing: those of a figure are dear to measure twice.</summary>
    private Vector3 seenCenter;

    /// <summary>Handed in as this renderer's own: not copied, and not destroyed with it.</summary>
    private Material[] lent = [];

    /// <summary>The first camera sees the renderer, or the last one no longer does.</summary>
    public event Action<bool>? VisibilityChanged;

    /// <summary>A camera sees the renderer and is about to draw it: the last chance to change its order and its values.</summary>
    public event Action<Renderer>? BeforeDraw;

    /// <summary>First by layer, then by order, then by the material's queue, then by depth; all kinds of renderers and canvases share these.</summary>
    public int SortingLayer { get; set; }

    public int SortingOrder { get; set; }

    public bool CastsShadow { get; set; }

    /// <summary>The slot in <see cref="Lightmaps.Table"/> that lights the renderer.</summary>
    public int LightmapIndex { get; set; } = Lightmaps.None;

    /// <summary>Where the mesh's second uv lies in the lightmap: a scale in x and y, an offset in z and w.</summary>
    public Vector4 LightmapScaleOffset { get; set; } = new(1, 1, 0, 0);

    /// <summary>Whether it belongs to what never moves in its scene.</summary>
    public bool IsPartOfStaticBatch => SceneObject.IsStatic;

    /// <summary>Values for this renderer alone, over those of its materials.</summary>
    [NoTemplate]
    public ShaderValues? Values { get; set; }

    /// <summary>The materials as they are, which other renderers may use too. A slot may be empty.</summary>
    public Material[] SharedMaterials
    {
        get => materials;
        set => (materials, lent) = (value, []);
    }

    [NoTemplate]
    public Material? SharedMaterial
    {
        get => materials.Length > 0 ? materials[0] : null;
        set
        {
            materials = WithFirst(value);
            if (lent.Length > 0)
                lent = Array.FindAll(lent, material => material != value && materials.Contains(material));
        }
    }

    /// <summary>This renderer's own materials: a shared one is copied when first asked for, and the copy is destroyed with the renderer.</summary>
    /// <remarks>What is set here is shown and answered as it is, and stays its giver's to destroy.</remarks>
    [NoTemplate]
    public Material[] Materials
    {
        get
        {
            for (var slot = 0; slot < materials.Length; slot++)
                MakeOwn(slot);
            return materials;
        }
        set => (materials, lent) = ([.. value], [.. value]);
    }

    [NoTemplate]
    public Material? Material
    {
        get => materials.Length > 0 ? MakeOwn(0) : null;
        set
        {
            SharedMaterial = value;
            if (value is not null)
                lent = [.. lent, value];
        }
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
    protected internal virtual bool IsSeenBy(Camera camera, in Frustum frustum)
    {
        if (!camera.Sees(SceneObject.Layer))
            return false;
        var bounds = Bounds;
        seenCenter = bounds.Center;
        return frustum.Overlaps(bounds);
    }

    /// <summary>Makes copies of what the original was lent: whoever gave it may take it away again.</summary>
    internal void CopyLent(Renderer original)
    {
        for (var slot = 0; slot < materials.Length; slot++)
            if (materials[slot] && Array.IndexOf(original.lent, materials[slot]) >= 0)
                materials[slot] = new Material(materials[slot]) { Owner = this };
    }

    internal void TellBeforeDraw() => BeforeDraw?.Invoke(this);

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
        foreach (var material in materials)
            if (material && material.Owner == this)
                DestroyNow(material);
    }

    /// <summary>Adds one draw for each material: for a part of the mesh each, and for the whole mesh where there are more materials than parts.</summary>
    private protected void AddSlots(DrawQueue queue, Camera camera, DrawItem item)
    {
        item.Values = Values;
        item.Lightmap = Lightmaps.At(LightmapIndex);
        item.LightmapScaleOffset = LightmapScaleOffset;
        item.SortingLayer = SortingLayer;
        item.SortingOrder = SortingOrder;
        item.Depth = Vector3.Dot(seenCenter - camera.Transform.Position, camera.Transform.Forward);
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

    private Material[] WithFirst(Material? first) => first is null && materials.Length <= 1 ? [] : [first!, .. materials.Skip(1)];

    private Material MakeOwn(int slot)
    {
        var material = materials[slot];
        if (!material || material.Owner == this || Array.IndexOf(lent, material) >= 0)
            return material;
        // The array may be a template's, or another renderer's.
        materials = [.. materials];
        return materials[slot] = new Material(material) { Owner = this };
    }
}
