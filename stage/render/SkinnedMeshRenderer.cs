using System.Numerics;

namespace Stage;

/// <summary>Shows a mesh that follows its bones.</summary>
public sealed class SkinnedMeshRenderer : Renderer
{
    private Matrix4x4[] pose = [];

    public SkinnedMeshRenderer() => SharedMaterials = [StandardMaterials.Lit];

    public Mesh? Mesh { get; set; }

    /// <summary>The bones in the order in which the mesh counts them.</summary>
    public Transform[] Bones { get; set; } = [];

    public override Bounds Bounds
    {
        get
        {
            if (!Mesh || Bones.Length == 0)
                return new Bounds(Transform.Position, Transform.Position);
            Bounds? all = null;
            var boxes = Mesh!.BoneBounds;
            for (var i = 0; i < Math.Min(boxes.Length, Bones.Length); i++)
                if (boxes[i] is { } box)
                {
                    var placed = box.Transformed(Bones[i].LocalToWorld);
                    all = all?.Including(placed) ?? placed;
                }
            return all ?? new Bounds(Transform.Position, Transform.Position);
        }
    }

    protected internal override void Draw(DrawQueue queue, Camera camera)
    {
        if (!Mesh || Bones.Length == 0)
            return;
        var bindPoses = Mesh!.BindPoses;
        if (pose.Length != Bones.Length)
            pose = new Matrix4x4[Bones.Length];
        for (var i = 0; i < pose.Length; i++)
            pose[i] = i < bindPoses.Length ? bindPoses[i] * Bones[i].LocalToWorld : Bones[i].LocalToWorld;
        // The renderer's own place does not count: the bones stand in the world.
        AddSlots(queue, camera, new DrawItem { Mesh = Mesh, World = Transform.LocalToWorld, Bones = pose });
    }
}
