using System.Numerics;

namespace Stage;

/// <summary>A graphic that is to be seen, on its way into a batch.</summary>
internal struct CanvasEntry
{
    public Graphic Graphic;
    public Matrix4x4 ToCanvas;
    public Rect Area;
    public float Alpha;

    /// <summary>The next graphic of the same batch; -1 after the last.</summary>
    public int Next;
}
