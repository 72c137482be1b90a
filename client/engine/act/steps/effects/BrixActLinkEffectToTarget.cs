/*
 * Adds a beam component to the actor's scene object for each loaded target at the trigger, and
 * destroys these beams at the step's end. The material has a longer life: it is asked for in
 * PreLoad, or at the trigger at the latest, and given back only in OnDestroy. Beams and material
 * may come in either order, so AddBeam takes what is there and OnMatLoaded supplies the beams that
 * were made before it.
 */
using Stage;

namespace BrixEngine.Implement;

/// <summary>Draws a beam from the actor to every target.</summary>
[ActTypeName(ActType.LinkEffect), DisplayName("Beam")]
public sealed class BrixActLinkEffectToTarget : BrixActComponent
{
    private readonly List<LinkEffect> effects = [];
    private readonly BorrowedAsset<Material> material;

    /// <summary>
    /// A field initializer cannot refer to an instance method, so the callback is bound here.
    /// </summary>
    public BrixActLinkEffectToTarget() => material = new(OnMatLoaded);

    [DisplayName("Material")]
    public string EffectName { get; set; } = "LinkEffect.mat";

    [DisplayName("From"), JsonField(JsonFieldTypes.BindPoint)]
    public string SenderAttachNode { get; set; } = "";

    [DisplayName("To"), JsonField(JsonFieldTypes.BindPoint)]
    public string TargetAttachNode { get; set; } = "";

    public float ScrollSpeedX { get; set; }

    public float ScrollSpeedY { get; set; } = -0.8f;

    public float TilingX { get; set; } = 1;

    public float TilingY { get; set; } = 0.1f;

    public float OffsetX { get; set; }

    public float OffsetY { get; set; }

    /// <summary>From the beam's middle to its edge.</summary>
    public float Width { get; set; } = 1;

    public override ActType ActType => ActType.LinkEffect;

    public override void PreLoad() => material.Ask(EffectName);

    public override void GetResAsset(HashSet<string> assets) => AddName(assets, EffectName);

    public override void OnDestroy()
    {
        base.OnDestroy();
        material.GiveBack();
    }

    protected override void OnTrigger()
    {
        // Does nothing if the material is already held or on its way.
        PreLoad();
        foreach (var target in EntityAct.TargetList)
        {
            // A missing bind point at either end costs only this target its beam.
            if (target is { ResStatus: ResStatus.OK } && FindBindPoint(Entity, SenderAttachNode) is { } from && FindBindPoint(target, TargetAttachNode) is { } to)
                AddBeam(from, target, to);
        }
    }

    protected override void OnEnd()
    {
        effects.ForEach(StageObject.Destroy);
        // Emptied so that a material arriving later is not set on destroyed beams.
        effects.Clear();
    }

    private void AddBeam(Transform from, Entity target, Transform to)
    {
        var beam = Entity.SceneObject!.Add<LinkEffect>();
        (beam.startGo, beam.End) = (from.SceneObject, new EntityPart(target, to));
        (beam.width, beam.material) = (Width, material.Asset);
        (beam.m_fScrollSpeedX, beam.m_fScrollSpeedY) = (ScrollSpeedX, ScrollSpeedY);
        (beam.m_fTilingX, beam.m_fTilingY) = (TilingX, TilingY);
        (beam.m_fOffsetX, beam.m_fOffsetY) = (OffsetX, OffsetY);
        effects.Add(beam);
    }

    private void OnMatLoaded() => effects.ForEach(beam => beam.material = material.Asset);
}
