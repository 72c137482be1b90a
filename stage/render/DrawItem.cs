using System.Numerics;

namespace Stage;

/// <summary>One part of a mesh to draw with one material.</summary>
public struct DrawItem
{
    public Mesh Mesh;
    public MeshPart Part;
    public Material Material;
    public Matrix4x4 World;

    /// <summary>Values of the renderer, over those of the material.</summary>
    public ShaderValues? Values;

    /// <summary>For skinned meshes, the matrices from the bound pose to the present one, in the world.</summary>
    public Matrix4x4[]? Bones;

    /// <summary>A texture in place of the material's main one; sprites and images share materials this way.</summary>
    public Texture? Texture;

    /// <summary>The renderer's painted light, and where the mesh lies in it.</summary>
    public Texture? Lightmap;

    public Vector4 LightmapScaleOffset;

    /// <summary>Multiplies the colours of the vertices; null for white.</summary>
    public Color? Tint;

    /// <summary>The part of the picture in pixels, from the lower left, outside of which nothing is drawn; null for all.</summary>
    public Rect? Scissor;

    public int SortingLayer;
    public int SortingOrder;
    public int Queue;

    /// <summary>Distance from the camera along its view.</summary>
    public float Depth;

}
