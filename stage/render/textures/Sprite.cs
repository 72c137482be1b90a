using System.Numerics;

namespace Stage;

/// <summary>A part of a texture that is shown as one flat picture.</summary>
/// <param name="texture">The texture, often an atlas that many sprites share.</param>
/// <param name="area">The part in pixels, from the lower left corner.</param>
/// <param name="pivot">The point that stands at the object's position, as a share of the size.</param>
/// <param name="border">What stays unstretched at the left, bottom, right and top in pixels.</param>
public sealed class Sprite(Texture texture, Rect area, Vector2 pivot, float pixelsPerUnit = 100, Vector4 border = default, string name = "") : StageObject
{
    private readonly string name = name;

    public Sprite(Texture texture, string name = "")
        : this(texture, new Rect(0, 0, texture.Width, texture.Height), new Vector2(0.5f), name: name) { }

    private Mesh? mesh;
    private int meshVersion;

    public override string Name => name;

    public Texture Texture { get; } = texture;

    public Rect Area { get; } = area;

    public Vector2 Pivot { get; } = pivot;

    public float PixelsPerUnit { get; } = pixelsPerUnit;

    public Vector4 Border { get; } = border;

    /// <summary>The part as a share of the texture: left, bottom, right, top.</summary>
    public Vector4 Uv { get; } = new(area.MinX / texture.Width, area.MinY / texture.Height, area.MaxX / texture.Width, area.MaxY / texture.Height);

    /// <summary>Size in world units.</summary>
    public Vector2 Size => Area.Size / PixelsPerUnit;

    /// <summary>The sprite as triangles in world units, without its transparent corners.</summary>
    internal Mesh Mesh
    {
        get
        {
            if (mesh is null || meshVersion != Texture.Version)
                (mesh, meshVersion) = (SpriteShape.Make(this), Texture.Version);
            return mesh;
        }
    }

    protected internal override void Free() => DestroyNow(mesh);
}
