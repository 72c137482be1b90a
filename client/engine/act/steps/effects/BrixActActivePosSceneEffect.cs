using System.Numerics;
using Stage;

namespace BrixEngine.Implement;

/// <summary>Leaves an effect on the ground where the actor stood when the act began. It plays on when the act ends.</summary>
[ActTypeName(ActType.ActivePosSceneEffect), DisplayName("Effect where the act began")]
public sealed class BrixActActivePosSceneEffect : BrixActComponent
{
    private Vector3 position;
    private Quaternion rotation;

    [DisplayName("Template")]
    public string? EffectName { get; set; }

    public Vector3 Offset { get; set; }

    /// <summary>Whether the offset turns with the actor.</summary>
    public bool OffsetFollow { get; set; } = true;

    /// <summary>Euler degrees.</summary>
    public Vector3 Rot { get; set; }

    /// <summary>Whether the effect turns with the actor.</summary>
    public bool RotFollow { get; set; }

    public override ActType ActType => ActType.ActivePosSceneEffect;

    public override void Start()
    {
        base.Start();
        position = OnGround(Entity.Position) + (OffsetFollow ? Vector3.Transform(Offset, Entity.Rotation) : Offset);
        rotation = (RotFollow ? Entity.Rotation : Quaternion.Identity) * Rotations.FromEuler(Rot);
    }

    public override void PreLoad() => PreloadBundles();

    public override void GetResAsset(HashSet<string> assets) => AddName(assets, EffectName);

    protected override void OnTrigger()
    {
        Enable = false;
        var effect = (Entity)Scene.AddEffect(EffectName ?? "", position, rotation, 1, -1);
        effect.AddComponent<LeftEffect>();
        effect.Priority = LoadPriority.PostLoad;
        effect.Load();
    }
}
