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
            detached.Add(new Detached(child, child.LocalPosition, child.LocalRotation, child.LocalScale, Entity.AttachOf(child)));

        node.DetachChildren();
    }

    protected override void OnEnd()
    {
        foreach (var (child, position, rotation, scale, attach) in detached)
        {
            // The object of an attachment that has ended meanwhile is in a pool, or somebody else's.
            if (!child || attach is { IsDestroyed: true })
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

    private readonly record struct Detached(Transform Child, Vector3 LocalPos, Quaternion LocalRot, Vector3 LocalScale, Entity? Attach);
}
