using System.Numerics;
using Stage;

namespace BrixEngine.Implement;

/// <summary>Shows an effect at a bind point of the actor or of every target.</summary>
[ActTypeName(ActType.ActorEffect), DisplayName("Effect on an actor")]
public sealed class BrixActActorEffect : BrixActBoundStep
{
    /// <summary>Parts of effects by this name are only for the best quality.</summary>
    private const string Finery = "g";

    private readonly EffectVariant variant = new();
    private readonly List<(ParticleSystem System, float Size)> scaled = [];
    private EntityPart bp;

    /// <summary>Whether the effect faces the actor, as a blow that he has dealt.</summary>
    public bool IsHitEffect { get; set; }

    /// <summary>Whether an effect in the scene follows the bind point all the same.</summary>
    public bool KeepPosition { get; set; }

    /// <summary>Of its particles' sizes.</summary>
    public float Scale { get; set; } = 1;

    public override ActType ActType => ActType.ActorEffect;

    /// <summary>Switches off an effect's finery, unless the quality is the best.</summary>
    public static void EffectQuality(SceneObject effect)
    {
        if (BrixRoot.BrixQualityMgr.CurQualityType == QualityType.Height)
            return;

        foreach (var part in effect.GetAllInChildren<Transform>(includeInactive: true))
        {
            if (part.Name.Equals(Finery, StringComparison.OrdinalIgnoreCase))
                part.SceneObject.SetActive(false);
        }
    }

    public string GetEffectNameByQuality() => variant.Of(EffectName, EntityAct);

    public void EffectScale(SceneObject effect)
    {
        if (Scale == 1)
            return;

        foreach (var system in effect.GetAllInChildren<ParticleSystem>(includeInactive: true))
        {
            scaled.Add((system, system.StartSize));
            system.StartSize *= Scale;
        }
    }

    /// <summary>The effects go back to their pool as they came.</summary>
    public void RevertEffectScale()
    {
        for (var i = scaled.Count - 1; i >= 0; i--)
            scaled[i].System.StartSize = scaled[i].Size;

        scaled.Clear();
    }

    public override void Update()
    {
        base.Update();
        if (AttachToActor || !KeepPosition || bp.Present is not { } bindPoint)
            return;

        foreach (var (effect, _) in mEffect)
            effect.Position = InFrontOf(bindPoint);
    }

    public override void Pause()
    {
        mEffect.ForEach(static made => made.Thing.Pause());
        base.Pause();
    }

    public override void Restart()
    {
        mEffect.ForEach(static made => made.Thing.Restart());
        base.Restart();
    }

    public override void PreLoad() => WarmUp(GetEffectNameByQuality(), LoadPriority.PostLoad);

    public override void GetResAsset(HashSet<string> assets) => AddName(assets, GetEffectNameByQuality());

    public override void GetNamedAssets(HashSet<string> assets) => AddName(assets, EffectName);

    protected override IEntity Hang(BrixActorEntity actor) => actor.AddEffect(GetEffectNameByQuality(), BindPoint, -1);

    protected override IEntity Put(Entity carrier, Transform bindPoint)
    {
        bp = new EntityPart(carrier, bindPoint);
        return Scene.AddEffect(GetEffectNameByQuality(), InFrontOf(bindPoint), bindPoint.Rotation, bindPoint.LocalScale.X, -1);
    }

    protected override void Load(IEntity thing)
    {
        // Before the load an entity takes a rotation as relative to its parent, so the turn waits for it.
        thing.OnLoadResource += () =>
        {
            EffectScale(thing.SceneObject!);
            if (IsHitEffect)
                thing.Orientation = -Entity.Orientation;
        };
        if (EntityAct.ActSpeed != 1)
            thing.SetSpeed(EntityAct.ActSpeed);

        base.Load(thing);
    }

    protected override void OnEnd()
    {
        RevertEffectScale();
        base.OnEnd();
        bp = default;
    }

    private Vector3 InFrontOf(Transform bindPoint) =>
        PlaceAt(bindPoint) + (BrixRoot.BrixCamera.Position - bindPoint.Position).Unit() * EntityAct.DistanceTowardsCamera;
}
