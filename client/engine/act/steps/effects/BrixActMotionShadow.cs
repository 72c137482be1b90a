/*
 * Asks for the material, puts a Ghost on the actor's object at the trigger and hands it the
 * renderers and times. The Ghost then bakes and fades the copies by itself. OnMatLoaded starts it
 * once both Ghost and material are there, and OnEnd destroys it, which takes its copies along.
 */
using Stage;

namespace BrixEngine.Implement;

/// <summary>Lets the actor leave fading after-images behind.</summary>
[ActTypeName(ActType.MotionShadow), DisplayName("After-images")]
public sealed class BrixActMotionShadow : BrixActTimedStep
{
    private readonly BorrowedAsset<Material> material;
    private Ghost? effect;

    public BrixActMotionShadow() => material = new(OnMatLoaded);

    [DisplayName("Material")]
    public string EffectName { get; set; } = "skill_ghost.mat";

    /// <summary>Seconds in which one after-image fades.</summary>
    public float ClearTime { get; set; } = 0.5f;

    /// <summary>Seconds for which they are made.</summary>
    public float TimeLong { get; set; } = 1;

    public float TimeInterval { get; set; } = 0.02f;

    public override ActType ActType => ActType.MotionShadow;

    public override void PreLoad() => material.Ask(EffectName);

    public override void GetResAsset(HashSet<string> assets) => AddName(assets, EffectName);

    /// <summary>
    /// Ghost divides TimeLong by this to count its copies: 1 s at 0.02 s gives 50 for each skinned
    /// renderer.
    /// </summary>
    public override string? FindFault() => TimeInterval <= 0 ? $"{nameof(TimeInterval)} must be above 0" : null;

    public override void OnDestroy()
    {
        base.OnDestroy();
        material.GiveBack();
    }

    protected override void OnTrigger()
    {
        // Asked for before the Ghost exists, so a callback raised at once stops at the check in
        // OnMatLoaded and the copies do not start twice.
        PreLoad();
        CreateShadow();
        OnMatLoaded();
    }

    protected override void OnEnd()
    {
        StageObject.Destroy(effect);
        // A material that arrives later finds no effect and starts nothing.
        effect = null;
    }

    private void CreateShadow()
    {
        effect = Entity.SceneObject!.Add<Ghost>();
        effect.mRenders = [.. (Entity.Renderers ?? []).OfType<SkinnedMeshRenderer>()];
        (effect.mTimeInterval, effect.mClearTime, effect.mTimeLong) = (TimeInterval, ClearTime, TimeLong);
    }

    /// <summary>The after-images begin with the trigger or with the material, whichever comes last.</summary>
    private void OnMatLoaded()
    {
        if (!effect || material.Asset is null)
            return;

        effect!.mMaterial = material.Asset;
        effect.Active();
    }
}
