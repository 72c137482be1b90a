using System.Numerics;

namespace Stage;

/// <summary>Something that a canvas draws: it fills its rectangle with triangles of one material and texture.</summary>
public abstract class Graphic : Behaviour
{
    private static readonly MeshBuilder builder = new();

    private bool isFillStale = true;
    private Canvas? canvas;
    private bool isCanvasKnown;

    // For which scale of the canvas and which state of the glyphs a text was filled.
    private float filledScale = 1;
    private int filledGlyphs;

    public Color Color
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            MarkVerticesDirty();
        }
    } = Color.White;

    /// <summary>The graphic's own material; null for the one that all share.</summary>
    public Material? Material
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            MarkMaterialDirty();
        }
    }

    /// <summary>Whether touches stop here.</summary>
    public bool TakesTouches { get; set; } = true;

    /// <summary>Whether the masks around the graphic cut it off.</summary>
    public bool IsMaskable
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            Canvas?.MarkTree();
        }
    } = true;

    public virtual Texture Texture => Texture.White;

    public RectTransform Rect => SceneObject.UseRect();

    /// <summary>The canvas that draws the graphic; null when it is below none.</summary>
    public Canvas? Canvas
    {
        get
        {
            if (!isCanvasKnown || canvas is { IsDestroyed: true })
                Canvas = GetInParents<Canvas>(includeInactive: true);
            return canvas;
        }
        internal set => (canvas, isCanvasKnown) = (value, true);
    }

    /// <summary>Colours everything that was filled, without filling it again; for the states of controls.</summary>
    [NoTemplate]
    public Color Tint
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            Canvas?.MarkMesh();
        }
    } = Color.White;

    /// <summary>What was filled the last time.</summary>
    internal UIVertex[] Vertices { get; private set; } = [];

    internal int[] Indices { get; private set; } = [];

    internal int VertexCount { get; private set; }

    internal int IndexCount { get; private set; }

    /// <summary>How far the triangles reach beyond the rectangle.</summary>
    internal float Overhang { get; private set; }

    /// <summary>How far beyond the rectangle there may be something to see; a guess as long as the graphic is not filled.</summary>
    internal float Reach => isFillStale ? GuessOverhang() : Overhang;

    internal Material DrawnMaterial => Material is { IsDestroyed: false } own ? own : StandardMaterials.UI;

    /// <summary>Whether whole pixels of the texture fall on whole pixels of the screen.</summary>
    internal virtual bool SnapsToPixels => false;

    /// <summary>The colours or triangles have to be made anew.</summary>
    public virtual void MarkVerticesDirty()
    {
        isFillStale = true;
        Canvas?.MarkMesh();
    }

    public virtual void MarkMaterialDirty() => Canvas?.MarkMesh();

    /// <summary>The size that the graphic would like to have has changed.</summary>
    public virtual void MarkLayoutDirty()
    {
        if (IsActive)
            LayoutQueue.Mark(Rect);
    }

    public virtual void MarkAllDirty()
    {
        MarkLayoutDirty();
        MarkVerticesDirty();
        MarkMaterialDirty();
    }

    /// <summary>Gives the rectangle the size at which the picture is neither stretched nor shrunk.</summary>
    public virtual void SetNativeSize() { }

    /// <summary>Whether a touch in the rectangle counts; the point is in the object's own space.</summary>
    public virtual bool IsHit(Vector2 point) => true;

    /// <summary>Writes corners and triangles in the object's own space.</summary>
    protected internal abstract void Fill(MeshBuilder mesh);

    protected internal override void OnCreate() => SceneObject.UseRect();

    protected internal override void OnEnable()
    {
        isCanvasKnown = false;
        Canvas?.MarkTree();
        MarkAllDirty();
    }

    protected internal override void OnDisable()
    {
        Canvas?.MarkTree();
        LayoutQueue.Mark(Rect);
    }

    protected internal override void OnParentChanged()
    {
        isCanvasKnown = false;
        if (IsActive)
            MarkAllDirty();
    }

    protected internal override void OnRectChanged() => MarkVerticesDirty();

    /// <summary>Fills the graphic if its last filling no longer holds.</summary>
    internal void Refill(float scale)
    {
        if (!isFillStale && (!SnapsToPixels || (filledScale == scale && filledGlyphs == GlyphAtlas.Version)))
            return;
        // First, so that a mark made while filling is not lost.
        isFillStale = false;
        (filledScale, filledGlyphs) = (scale, GlyphAtlas.Version);
        builder.Clear();
        Guard.Run(this, static c => ((Graphic)c).RebuildGeometry(builder));
        Keep(builder);
    }

    private protected virtual float GuessOverhang() => Overhang;

    /// <summary>Fills the builder and lets the object's mesh effects change the result.</summary>
    protected virtual void RebuildGeometry(MeshBuilder mesh)
    {
        Fill(mesh);
        var components = SceneObject.ComponentList;
        for (var i = 1; i < components.Count; i++)
            if (components[i] is MeshEffect { IsActive: true } effect)
                effect.Modify(mesh);
    }

    private void Keep(MeshBuilder mesh)
    {
        (VertexCount, IndexCount) = (mesh.VertexCount, mesh.IndexCount);
        if (Vertices.Length < VertexCount)
            Vertices = new UIVertex[VertexCount];
        if (Indices.Length < IndexCount)
            Indices = new int[IndexCount];
        mesh.Vertices.CopyTo(Vertices);
        mesh.Indices.CopyTo(Indices);

        var rect = Rect.Rect;
        var overhang = 0f;
        for (var i = 0; i < VertexCount; i++)
        {
            var p = Vertices[i].Position;
            overhang = Math.Max(overhang, Math.Max(Math.Max(rect.MinX - p.X, p.X - rect.MaxX), Math.Max(rect.MinY - p.Y, p.Y - rect.MaxY)));
        }
        Overhang = overhang;
    }
}
