using System.Numerics;

namespace Stage;

/// <summary>A clip of a canvas at its place.</summary>
internal struct CanvasClip
{
    public RectClip Source;
    public int Sheet;

    /// <summary>The next clip around this one; -1 for none.</summary>
    public int Outer;

    /// <summary>From the clip's own space into its sheet.</summary>
    public Matrix4x4 Place;

    /// <summary>What this clip and all around it leave, in the canvas's space.</summary>
    public Rect Area;
}
