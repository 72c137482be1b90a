using System.Numerics;
using Stage;

namespace BrixEngine.Implement;

/// <summary>A step that makes things at a bind point of the actor or of every target, and removes them at its end.</summary>
public abstract class BrixActBoundStep : BrixActTimedStep
{
    [DisplayName("Template")]
    public string EffectName { get; set; } = "";

    [DisplayName("Bind point"), JsonField(JsonFieldTypes.BindPoint)]
    public string BindPoint { get; set; } = "self";

    /// <summary>Whether the thing hangs on the bind point; otherwise it is put into the scene there.</summary>
    public bool AttachToActor { get; set; } = true;

    /// <summary>Whether every target gets one, instead of the actor.</summary>
    public bool IsTargetActor { get; set; }

    /// <summary>For things in the scene: from the bind point, along the world's axes.</summary>
    public Vector3 Offset { get; set; }

    /// <summary>The same along the bind point's axes.</summary>
    public Vector3 LocalOffset { get; set; }

    /// <summary>What has been made, each with the actor that it hangs on.</summary>
    protected List<(IEntity Thing, Entity? Carrier)> mEffect { get; } = [];

    protected override bool OutlastsMaxTime => true;

    public override void Pause() => Enable = false;

    public override void Restart() => Enable = hasTriggered;

    /// <summary>Makes the thing that hangs on an actor.</summary>
    protected abstract IEntity Hang(BrixActorEntity actor);

    /// <summary>Makes the thing that stands in the scene, at a bind point of the carrier.</summary>
    protected abstract IEntity Put(Entity carrier, Transform bindPoint);

    protected virtual bool IsForTargets => IsTargetActor;

    protected virtual void Load(IEntity thing)
    {
        thing.Priority = LoadPriority.PostLoad;
        thing.Load();
    }

    protected Vector3 PlaceAt(Transform bindPoint) => bindPoint.Position + Offset + Vector3.Transform(LocalOffset, bindPoint.Rotation);

    protected override void OnTrigger()
    {
        if (Entity.ResStatus != ResStatus.OK)
            return;

        foreach (var carrier in IsForTargets ? EntityAct.TargetList.ToArray() : [Entity])
        {
            var bindPoint = FindBindPoint(carrier, BindPoint);
            if (bindPoint is null && !AttachToActor)
                return;

            // Hung on nothing, it would stand at the world's origin.
            if (bindPoint is null)
                continue;

            var thing = AttachToActor ? Hang((BrixActorEntity)carrier!) : Put(carrier!, bindPoint);
            mEffect.Add((thing, AttachToActor ? carrier : null));
            Load(thing);
        }
    }

    protected override void OnEnd()
    {
        foreach (var (thing, carrier) in mEffect)
        {
            if (carrier is null)
                Scene.DelEntity(thing);
            else
                carrier.RemoveAttach(thing, noDelete: false);
        }

        mEffect.Clear();
    }
}
