/*
 * Queues a sprite's mesh with its texture, tint and mirrored place. Draw and Bounds share World,
 * so a flipped sprite is also measured where it appears.
 */
using System.Numerics;

namespace Stage;

/// <summary>Shows a sprite in the object's x-y plane.</summary>
public sealed class SpriteRenderer : Renderer
{
    public SpriteRenderer() => SharedMaterials = [StandardMaterials.Sprite];

    [TemplateMain]
    public Sprite? Sprite { get; set; }

    /// <summary>Multiplies the sprite's colours.</summary>
    public Color Color { get; set; } = Color.White;

    public bool FlipX { get; set; }

    public bool FlipY { get; set; }

    public override Bounds Bounds => Sprite ? Sprite!.Mesh.Bounds.Transformed(World) : new Bounds(Transform.Position, Transform.Position);

    /// <summary>
    /// Mirroring comes before the object's own matrix, so it happens about the pivot: with FlipX a
    /// corner at x = 2 goes to -2 and is then placed.
    /// </summary>
    private Matrix4x4 World =>
        FlipX || FlipY ? Matrix4x4.CreateScale(FlipX ? -1 : 1, FlipY ? -1 : 1, 1) * Transform.LocalToWorld : Transform.LocalToWorld;

    protected internal override void Draw(DrawQueue queue, Camera camera)
    {
        if (!Sprite || Color.A <= 0)
            return;
        var item = new DrawItem { Mesh = Sprite!.Mesh, Texture = Sprite.Texture, World = World };
        if (Color != Color.White)
            item.Tint = Color;
        AddSlots(queue, camera, item);
    }
}
