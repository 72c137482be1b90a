using System.Numerics;

namespace Stage;

/// <summary>A soft dark spot under an object, where it touches the ground. It stays level however the object turns.</summary>
public sealed class BlobShadow : Renderer
{
    private static readonly Mesh spot = Quads.Make(new Rect(-0.5f, -0.5f, 1, 1), new Vector4(0, 0, 1, 1), "shadow");
    private static readonly Texture softness = MakeSoftness(64);

    public BlobShadow() => SharedMaterials = [StandardMaterials.Sprite];

    /// <summary>Width and depth in the object's units.</summary>
    public Vector2 Size { get; set; } = new(1, 0.5f);

    /// <summary>Where the middle lies, from the object's place.</summary>
    public Vector3 Offset { get; set; }

    public Color Color { get; set; } = new(0.12f, 0.1f, 0.2f, 0.35f);

    /// <summary>Whether the ground is the x-z plane of a level that one walks about in, not the x-y plane of the farm.</summary>
    public bool LiesOnFloor { get; set; }

    public override Bounds Bounds => spot.Bounds.Transformed(World);

    private Matrix4x4 World
    {
        get
        {
            var scale = Vector3.Abs(Transform.WorldScale);
            var place = Matrix4x4.CreateScale(Size.X * scale.X, Size.Y * scale.Y, 1);
            if (LiesOnFloor)
                place *= Matrix4x4.CreateRotationX(MathF.PI / 2);
            place.Translation = Transform.Position + Offset * scale;
            return place;
        }
    }

    protected internal override void Draw(DrawQueue queue, Camera camera) =>
        AddSlots(queue, camera, new DrawItem { Mesh = spot, Texture = softness, World = World, Tint = Color });

    private static Texture MakeSoftness(int size)
    {
        var pixels = new byte[size * size * 4];
        for (var i = 0; i < size * size; i++)
        {
            var from = new Vector2(i % size + 0.5f, i / size + 0.5f) / size * 2 - Vector2.One;
            pixels.AsSpan(i * 4, 4).Fill((byte)(Smoothing.Step(1 - from.Length()) * 255));
        }
        return new Texture(size, size, pixels, "shadow");
    }
}
