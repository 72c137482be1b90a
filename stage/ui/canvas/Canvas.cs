using System.Numerics;

namespace Stage;

/// <summary>Draws the graphics below its object, for one camera, at one place in the sorting order.</summary>
/// <remarks>
/// The topmost canvas of a tree fills its camera's picture: one of its units is <see cref="ScaleFactor"/> pixels.
/// A canvas below another is drawn in its place among the other's graphics, or by its own order with <see cref="OverrideSorting"/>.
/// </remarks>
public sealed class Canvas : Behaviour
{
    private readonly CanvasTree tree;
    private readonly CanvasMesh mesh;
    private bool isTreeStale = true, isPlaceStale, isMeshStale;
    private float scaleFactor = 1;
    private CanvasPlace place;

    // The state of the glyphs for which the picture was put together.
    private int builtGlyphs;

    public Canvas()
    {
        tree = new CanvasTree(this);
        mesh = new CanvasMesh(this);
    }

    /// <summary>The only camera that draws the canvas; a canvas below another uses that one's.</summary>
    public Camera? Camera
    {
        get => Outer is { } outer ? outer.Camera : field;
        set;
    }

    public int SortingLayer { get; set; }

    /// <summary>For a canvas below another one only with <see cref="OverrideSorting"/>.</summary>
    public int SortingOrder { get; set; }

    /// <summary>Whether a canvas below another one has an order of its own.</summary>
    public bool OverrideSorting { get; set; }

    /// <summary>How far in front of the camera the canvas stands.</summary>
    public float PlaneDistance { get; set; } = 100;

    /// <summary>Pixels to one unit of the canvas; at 0 nothing is left to see.</summary>
    public float ScaleFactor
    {
        get => Outer is { } outer ? outer.ScaleFactor : scaleFactor;
        set => scaleFactor = float.IsFinite(value) ? value : 0;
    }

    public RectTransform Rect => SceneObject.UseRect();

    /// <summary>The next canvas above this one; null for the topmost.</summary>
    public Canvas? Outer { get; private set; }

    public Canvas Root => Outer?.Root ?? this;

    /// <summary>The order in which the canvas is drawn: its own, or that of the canvas above.</summary>
    public int DrawnOrder => Outer is null || OverrideSorting ? SortingOrder : Outer.DrawnOrder;

    public int DrawnLayer => Outer is null || OverrideSorting ? SortingLayer : Outer.DrawnLayer;

    /// <summary>How many draws the canvas took the last time.</summary>
    public int BatchCount => mesh.BatchCount;

    /// <summary>How often the canvas has put its picture together.</summary>
    internal int RebuildCount { get; private set; }

    /// <summary>Pixels to a unit for glyphs; it follows the scaler and not what plays with the scale for a moment.</summary>
    internal float GlyphScale { get; private set; } = 1;

    internal CanvasTree Tree => tree;

    internal CanvasMesh Mesh => mesh;

    /// <summary>What the canvas above has to say about this one.</summary>
    internal CanvasContext Context { get; private set; } = CanvasContext.Open;

    /// <summary>A graphic came, went or changed its place in the tree.</summary>
    public void MarkTree() => isTreeStale = true;

    internal void MarkMesh() => isMeshStale = true;

    internal void MarkMoved(RectTransform moved)
    {
        // What moves as a whole need not be read again; the canvas itself moves without any change inside.
        if (moved == Transform)
            return;
        if (moved.Sheet > 0)
            isPlaceStale = true;
        else
            isTreeStale = true;
    }

    internal void SetContext(in CanvasContext context)
    {
        if (context == Context)
            return;
        Context = context;
        isTreeStale = true;
    }

    /// <summary>Puts a topmost canvas in front of its camera.</summary>
    internal void Place()
    {
        var next = new CanvasPlace(Camera, PlaneDistance, scaleFactor);
        if (next == place)
            return;
        place = next;
        var rect = Rect;
        if (Math.Abs(scaleFactor) > 1e-4f)
            rect.SizeDelta = next.Pixels / Math.Abs(scaleFactor);
        rect.Position = next.Position;
        rect.Rotation = next.Rotation;
        rect.LocalScale = new Vector3(scaleFactor * next.UnitsPerPixel);
        var glyphScale = Get<CanvasScaler>() is { IsActive: true } scaler ? scaler.Scale : scaleFactor;
        if (glyphScale > 0.01f && glyphScale != GlyphScale)
        {
            GlyphScale = glyphScale;
            isMeshStale = true;
        }
    }

    /// <summary>Moves what stands upright or upside down in its own size by less than a pixel, so that letters keep their sharp edges.</summary>
    internal void SnapToPixels(ref Matrix4x4 toCanvas)
    {
        var slant = MathF.Abs(MathF.Abs(toCanvas.M11) - 1) + MathF.Abs(MathF.Abs(toCanvas.M22) - 1) + MathF.Abs(toCanvas.M12);
        if (slant > 1e-5f || ScaleFactor != GlyphScale)
            return;
        // The canvas's middle is the middle of the screen, which lies in a pixel when their number is odd.
        var middle = Outer is null ? Rect.Size * GlyphScale / 2 : Vector2.Zero;
        toCanvas.M41 = (MathF.Round(toCanvas.M41 * GlyphScale + middle.X) - middle.X) / GlyphScale;
        toCanvas.M42 = (MathF.Round(toCanvas.M42 * GlyphScale + middle.Y) - middle.Y) / GlyphScale;
    }

    /// <summary>Brings tree and picture up to date if anything has changed.</summary>
    internal void Refresh()
    {
        if (Outer is { } outer && GlyphScale != outer.GlyphScale)
        {
            GlyphScale = outer.GlyphScale;
            isMeshStale = true;
        }
        if (builtGlyphs != GlyphAtlas.Version)
        {
            builtGlyphs = GlyphAtlas.Version;
            isMeshStale = true;
        }
        RefreshTree();
        // A window that is put away on a layer that nobody draws waits with its picture until it is back.
        if (isMeshStale && Camera is { IsDestroyed: false } camera && camera.Sees(SceneObject.Layer))
        {
            isMeshStale = false;
            mesh.Build(tree);
            RebuildCount++;
        }
        foreach (var inner in tree.Inner)
            inner.Refresh();
    }

    /// <summary>What touches need to know: where everything is, without the picture.</summary>
    internal void RefreshTree()
    {
        if (isTreeStale)
        {
            isTreeStale = isPlaceStale = false;
            isMeshStale = true;
            tree.Read();
        }
        else if (isPlaceStale)
        {
            isPlaceStale = false;
            isMeshStale = true;
            tree.PlaceSheets();
        }
    }

    internal override void Activated()
    {
        base.Activated();
        FindOuter();
        place = default;
        isTreeStale = true;
        Canvases.Add(this);
        Outer?.MarkTree();
        TellInner();
    }

    internal override void Deactivated()
    {
        Canvases.Remove(this);
        Outer?.MarkTree();
        base.Deactivated();
    }

    protected internal override void OnParentChanged()
    {
        if (!IsActive)
            return;
        Outer?.MarkTree();
        FindOuter();
        Canvases.Remove(this);
        Canvases.Add(this);
        Outer?.MarkTree();
        place = default;
    }

    protected internal override void OnDestroy() => TellInner();

    protected internal override void Free()
    {
        base.Free();
        mesh.Free();
    }

    /// <summary>Has the canvases below find out anew which one is above them.</summary>
    private void TellInner()
    {
        if (Transform.ChildCount == 0)
            return;
        foreach (var below in SceneObject.GetAllInChildren<Canvas>())
            if (below != this)
                below.OnParentChanged();
    }

    private void FindOuter()
    {
        Outer = SceneObject.Parent?.GetInParents<Canvas>(includeInactive: true);
        Context = CanvasContext.Open;
    }
}
