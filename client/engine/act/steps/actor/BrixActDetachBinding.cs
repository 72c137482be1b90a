using System.Numerics;
using Stage;

namespace BrixEngine.Implement;

/// <summary>Leaves what hangs at a bind point standing in the world, until the act ends.</summary>
[ActTypeName(ActType.DetachBinding), DisplayName("Let go")]
public sealed class BrixActDetachBinding : BrixActComponent
{
    private readonly List<Detached> detached = [];
    private Transform? node;

    [DisplayName("Bind point"), JsonField(JsonFieldTypes.BindPoint)]
    public string AttachNode { get; set; } = "";

    public override ActType ActType => ActType.DetachBinding;

    protected override void OnTrigger()
    {
        node = FindBindPoint(Entity, AttachNode);
        if (node is null)
            return;

        foreach (var child in node)
            detached.Add(new Detached(child, child.LocalPosition, child.LocalRotation, child.LocalScale, Entity.RiderOf(child)));

        node.DetachChildren();
    }

    protected override void OnEnd()
    {
        foreach (var (child, position, rotation, scale, rider) in detached)
        {
            // Somebody may have taken it since; and the object of an entity that has ended is in a pool, or another's.
            if (!child || child.Parent is not null || (rider is not null && rider.Transform != child))
                continue;

            if (!node)
            {
                StageObject.Destroy(child.SceneObject);
                continue;
            }

            child.SetParent(node, keepWorld: false);
            (child.LocalPosition, child.LocalRotation, child.LocalScale) = (position, rotation, scale);
        }

        detached.Clear();
        node = null;
    }

    private readonly record struct Detached(Transform Child, Vector3 LocalPos, Quaternion LocalRot, Vector3 LocalScale, Entity? Rider);
}
