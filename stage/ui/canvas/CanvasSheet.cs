using System.Numerics;

namespace Stage;

/// <summary>A part of a canvas that moves as one: the content of a scroll rect, or a child of a clip.</summary>
/// <remarks>Scrolling a list of thousands of rows moves one matrix; the rows are not read again.</remarks>
internal struct CanvasSheet
{
    public RectTransform? Root;
    public int Outer;

    /// <summary>From the parent of the root into the outer sheet.</summary>
    public Matrix4x4 Place;

    /// <summary>The clip that cuts the sheet off; -1 for none.</summary>
    public int Clip;

    public Matrix4x4 ToCanvas;

    /// <summary>What the clip leaves of the sheet, in the sheet's own space.</summary>
    public Rect Visible;
}
