/*
 * Gives a building that ignores taps an optional particle effect, named by ExtendedField3 of its
 * configuration. The effect hangs on the sprite's transform, so it is made once the picture has
 * loaded.
 */
using Stage;

namespace BrixGame;

/// <summary>Something to look at, some with an effect of their own.</summary>
[ForScripts]
public class DecorationsBuild : Building
{
    private FarmParticle? RewardEffect;

    public DecorationsBuild(ConfBuildingBasics conf, bool isSelf)
        : base(conf)
    {
        IsSelf = isSelf;
        IsNeedSelectEffect = false;
    }

    /// <summary>A tap means nothing to it.</summary>
    public override void ClickBuilding()
    {
    }

    public override void Dispose()
    {
        // Ended before the base disposes of the building it hangs on.
        RewardEffect?.Dispose();
        RewardEffect = null;
        base.Dispose();
    }

    protected override void OnLoad2DRes(string name, StageObject? thing)
    {
        base.OnLoad2DRes(name, thing);
        // A repeated load keeps the effect already made.
        if (RewardEffect is not null || Conf is not { ExtendedField3: { Length: > 0 } effect } || !SpriteRenderer)
            return;

        RewardEffect = new FarmParticle(effect, SpriteRenderer!.Transform);
        RewardEffect.Load();
    }
}
