namespace Stage;

/// <summary>Graphics of a canvas that are drawn in one go, or a canvas below this one in their midst.</summary>
internal struct CanvasBatch
{
    public Canvas? Inner;
    public Material Material;
    public Texture Texture;

    /// <summary>The clip that cuts the batch off; -1 for none.</summary>
    public int Clip;

    /// <summary>The box around all of it, in the canvas's space.</summary>
    public Rect Area;

    /// <summary>The first and last of its graphics, each of which knows the next.</summary>
    public int First, Last;

    public MeshPart Part;
}
