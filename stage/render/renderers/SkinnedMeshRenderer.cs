/*
 * Draws a mesh bent by its bones, and can write the bent shape into a plain mesh. Draw and Bake
 * both have TakePose refill the one pose array, whose matrices carry vertices from the mesh's
 * space into the world. Bounds leaves that array alone and joins the placed boxes of the bones.
 * Without a mesh or bones, nothing is drawn or baked.
 */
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
            var (min, max) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
            var (boxes, bones) = (Mesh!.BoneBounds, Bones);
            for (var i = 0; i < Math.Min(boxes.Length, bones.Length); i++)
                if (boxes[i] is { } box)
                {
                    var placed = box.Transformed(bones[i].LocalToWorld);
                    (min, max) = (Vector3.MinNative(min, placed.Min), Vector3.MaxNative(max, placed.Max));
                }
            // With no box joined, min still holds the largest float and max the lowest, so the
            // comparison fails and a point is answered.
            return min.X <= max.X ? new Bounds(min, max) : new Bounds(Transform.Position, Transform.Position);
        }
    }

    /// <summary>Fills a plain mesh with the present pose, in the space of the renderer's object. Its colours stay as they are.</summary>
    public void Bake(Mesh baked)
    {
        if (!Mesh || Bones.Length == 0)
            return;
        var (source, count) = (Mesh!, Mesh!.Count);
        if (baked.Vertices.Length != count)
            (baked.Vertices, baked.Normals) = (new Vector3[count], new Vector3[count]);
        (baked.Indices, baked.Uv) = (source.Indices, source.Uv);
        TakePose();
        var toLocal = Transform.WorldToLocal;
        for (var i = 0; i < count; i++)
        {
            var w = source.Weights[i];
            // Blends the world matrices first, then leads back into the object's space. All four
            // bone numbers are looked up even at weight 0, so each must lie within Bones.
            var place = (pose[w.Bone0] * w.Weight0 + pose[w.Bone1] * w.Weight1 + pose[w.Bone2] * w.Weight2 + pose[w.Bone3] * w.Weight3) * toLocal;
            baked.Vertices[i] = Vector3.Transform(source.Vertices[i], place);
            baked.Normals[i] = i < source.Normals.Length ? Vector3.TransformNormal(source.Normals[i], place).Unit() : default;
        }
        baked.MarkChanged();
    }

    protected internal override void Draw(DrawQueue queue, Camera camera)
    {
        if (!Mesh || Bones.Length == 0)
            return;
        TakePose();
        // The renderer's own place does not count: the bones stand in the world.
        AddSlots(queue, camera, new DrawItem { Mesh = Mesh!, World = Transform.LocalToWorld, Bones = pose });
    }

    private void TakePose()
    {
        var bindPoses = Mesh!.BindPoses;
        if (pose.Length != Bones.Length)
            pose = new Matrix4x4[Bones.Length];
        // A bind pose takes a vertex into its bone's space before the bone places it. With three
        // bones and two bind poses, the third matrix is the bone's place alone.
        for (var i = 0; i < pose.Length; i++)
            pose[i] = i < bindPoses.Length ? bindPoses[i] * Bones[i].LocalToWorld : Bones[i].LocalToWorld;
    }
}
