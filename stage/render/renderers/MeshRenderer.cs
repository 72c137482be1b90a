namespace Stage;

/// <summary>Shows a mesh at the object's place.</summary>
public sealed class MeshRenderer : Renderer
{
    public MeshRenderer() => SharedMaterials = [StandardMaterials.Lit];

    public Mesh? Mesh
    {
        get;
        set
        {
            field = value;
            // A mesh collider beside the renderer may have this shape.
            Physics.MarkChanged();
        }
    }

    public override Bounds Bounds => Mesh ? Mesh!.Bounds.Transformed(Transform.LocalToWorld) : new Bounds(Transform.Position, Transform.Position);

    protected internal override void Draw(DrawQueue queue, Camera camera)
    {
        if (Mesh)
            AddSlots(queue, camera, new DrawItem { Mesh = Mesh!, World = Transform.LocalToWorld });
    }
}
