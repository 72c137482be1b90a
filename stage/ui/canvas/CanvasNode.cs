using System.Numerics;

namespace Stage;

/// <summary>A graphic, or a canvas below this one, in the order in which they are drawn.</summary>
internal struct CanvasNode
{
    public Graphic? Graphic;
    public Canvas? Inner;

    /// <summary>The part of the canvas that the node moves with.</summary>
    public int Sheet;

    /// <summary>From the graphic's own space into the sheet's.</summary>
    public Matrix4x4 Place;

    /// <summary>The graphic's rectangle in the sheet's space.</summary>
    public Rect Area;

    /// <summary>How far beyond the rectangle there may be something to see.</summary>
    public float Reach;

    public CanvasContext Context;
}
