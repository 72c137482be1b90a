using System.Numerics;
using Stage;

namespace BrixEngine.Implement;

/// <summary>Gives the actor or every target a thing to hold, or stands it beside them.</summary>
[ActTypeName(ActType.ActorAttachment), DisplayName("Thing on an actor")]
public sealed class BrixActActorAttachment : BrixActBoundStep
{
    public Vector3 Scale { get; set; } = Vector3.One;

    /// <summary>Its turn about the bind point's upward axis.</summary>
    public float Degree { get; set; }

    public override ActType ActType => ActType.ActorAttachment;

    /// <summary>What would stand beside the targets stands beside the actor when there are none.</summary>
    protected override bool IsForTargets => IsTargetActor && (AttachToActor || EntityAct.TargetList.Count > 0);

    private Quaternion Turn => Rotations.FromEuler(0, Degree, 0);

    public override void PreLoad() => PreloadBundles();

    public override void GetResAsset(HashSet<string> assets) => AddName(assets, EffectName);

    protected override IEntity Hang(BrixActorEntity actor)
    {
        var thing = actor.AddAttach(EffectName, BindPoint);
        // Until it is loaded, this is the rotation below its parent.
        (thing.Scale, thing.Rotation, thing.LocalRotation) = (Scale, Turn, Turn);
        return thing;
    }

    protected override IEntity Put(Entity carrier, Transform bindPoint)
    {
        var thing = Scene.AddEntity(EffectName);
        (thing.Position, thing.Rotation, thing.Scale) = (PlaceAt(bindPoint), bindPoint.Rotation * Turn, Scale);
        return thing;
    }
}
