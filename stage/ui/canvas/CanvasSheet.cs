using System.Numerics;

namespace Stage;

/// <summary>A part of a canvas that moves as one: the content of a scroll rect, a child of a clip, or whatever has been moving lately.</summary>
/// <remarks>Scrolling a list of thousands of rows moves one matrix; the rows are not read again.</remarks>
internal struct CanvasSheet
{
    public RectTransform? Root;
    public int Outer;

    /// <summary>From the parent of the root into the outer sheet.</summary>
    public Matrix4x4 Place;

    /// <summary>The clip that cuts the sheet off; -1 for none.</summary>
    public int Clip;

    /// <summary>Whether it moves by whole pixels: texts and their backgrounds stay together, but slow movements would stumble.</summary>
    public bool IsSnapped;

    public Matrix4x4 ToCanvas;

    /// <summary>What the clip leaves of the sheet, in the sheet's own space.</summary>
    public Rect Visible;
}
