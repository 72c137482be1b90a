using System.Numerics;
using Stage;

namespace BrixEngine.Implement;

/// <summary>Puts an effect on the ground below the actor or at the act's target position.</summary>
/// <remarks>One with a <see cref="BrixActTimedStep.MaxTime"/> lives that long even if the act ends before.</remarks>
[ActTypeName(ActType.SceneEffect), DisplayName("Effect on the ground")]
public sealed class BrixActSceneEffect : BrixActTimedStep
{
    private readonly EffectVariant variant = new();
    private Entity? effect;

    [DisplayName("Template")]
    public string EffectName { get; set; } = "";

    public Vector3 Offset { get; set; }

    public Vector3 Scale { get; set; } = Vector3.One;

    /// <summary>Whether the offset turns with the actor.</summary>
    public bool OffsetFollow { get; set; } = true;

    /// <summary>A clip of the effect, to be played when it is there.</summary>
    [JsonField(JsonFieldTypes.Animation)]
    public string? EffectAnim { get; set; }

    /// <summary>Euler degrees.</summary>
    public Vector3 Rot { get; set; }

    /// <summary>Whether the effect turns with the actor.</summary>
    public bool RotFollow { get; set; }

    public bool IsTargetPosition { get; set; }

    public override ActType ActType => ActType.SceneEffect;

    protected override bool OutlastsMaxTime => true;

    public string GetEffectNameByQuality() => variant.Of(EffectName, EntityAct);

    public override void Pause()
    {
        effect?.Pause();
        SetAnimated(false);
        Enable = false;
    }

    public override void Restart()
    {
        effect?.Restart();
        SetAnimated(true);
        Enable = hasTriggered;
    }

    public override void PreLoad() => PreloadBundles();

    public override void GetResAsset(HashSet<string> assets) => AddName(assets, GetEffectNameByQuality());

    public override void GetNamedAssets(HashSet<string> assets) => AddName(assets, EffectName);

    protected override void OnTrigger()
    {
        var facing = Entity is BrixActorEntity actor ? actor.RealRotation : Entity.Rotation;
        var position = OnGround(IsTargetPosition ? EntityAct.TargetPos : Entity.Position) + (OffsetFollow ? Vector3.Transform(Offset, facing) : Offset);
        var rotation = (RotFollow ? facing : Quaternion.Identity) * Rotations.FromEuler(Rot);
        var made = effect = (Entity)Scene.AddEffect(GetEffectNameByQuality(), position, rotation, 1, MaxTime > 0 ? MaxTime : -1);
        (made.Priority, made.Scale) = (LoadPriority.PostLoad, Scale);
        if (!string.IsNullOrEmpty(EffectAnim))
            made.OnLoadResource += () => made.Animation?.Play(EffectAnim);

        made.Load();
    }

    protected override void OnEnd()
    {
        // An act may be stopped in a pause: the effect's time must run out all the same, and its object goes back to a pool.
        effect?.Restart();
        SetAnimated(true);
        if (MaxTime <= 0)
            Scene.DelEntity(effect);

        effect = null;
    }

    private void SetAnimated(bool on)
    {
        if (!string.IsNullOrEmpty(EffectAnim))
            effect?.Animation?.Enabled = on;
    }
}
