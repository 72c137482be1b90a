using System.Numerics;

namespace Stage;

/// <summary>A part of a texture that is shown as one flat picture.</summary>
/// <param name="texture">The texture, often an atlas that many sprites share.</param>
/// <param name="area">The part in pixels, from the lower left corner.</param>
/// <param name="pivot">The point that stands at the object's position, as a share of the size.</param>
/// <param name="border">What stays unstretched at the left, bottom, right and top in pixels.</param>
public sealed class Sprite(Texture texture, Rect area, Vector2 pivot, float pixelsPerUnit = 100, Vector4 border = default, string name = "") : StageObject
{
    /// <summary>Shadows on the ground are fainter.</summary>
    private const byte SeenAlpha = 160;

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

    /// <summary>Whether something is seen at a place of the picture, be it through glass. Shadows and the air around things are nothing.</summary>
    /// <param name="place">From the pivot, in world units.</param>
    public bool IsSeenAt(Vector2 place)
    {
        var at = place * PixelsPerUnit + Pivot * Area.Size;
        if (at.X < 0 || at.Y < 0 || at.X >= Area.Width || at.Y >= Area.Height)
            return false;

        // Where only the graphics card has the pixels, the whole picture counts.
        return Texture.Pixels is not { } pixels || pixels[((int)(Area.MinY + at.Y) * Texture.Width + (int)(Area.MinX + at.X)) * 4 + 3] >= SeenAlpha;
    }

    /// <summary>Whether a place lies within the picture's outline: there may be gaps, but no empty corners.</summary>
    /// <param name="place">From the pivot, in world units.</param>
    public bool Surrounds(Vector2 place)
    {
        // The corners go clockwise around it: what is left of a side is outside.
        var corners = Mesh.Vertices;
        for (var i = 0; i < corners.Length; i++)
        {
            var (from, to) = (corners[i], corners[(i + 1) % corners.Length]);
            if ((to.X - from.X) * (place.Y - from.Y) > (to.Y - from.Y) * (place.X - from.X))
                return false;
        }

        return true;
    }

    protected internal override void Free() => DestroyNow(mesh);
}
