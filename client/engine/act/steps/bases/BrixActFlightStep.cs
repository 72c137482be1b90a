using System.Numerics;

namespace BrixEngine.Implement;

/// <summary>A step that sends effects flying, and removes those that are still on their way at its end.</summary>
public abstract class BrixActFlightStep : BrixActComponent
{
    private readonly List<BrixEntityEffectMove> effects = [];

    [DisplayName("Template")]
    public string EffectName { get; set; } = "";

    /// <summary>Seconds of flight.</summary>
    public float Time { get; set; } = 0.3f;

    public override void Pause() => effects.ForEach(static mover => mover.Pause());

    public override void Restart() => effects.ForEach(static mover => mover.Restart());

    public override void PreLoad() => PreloadBundles();

    public override void GetResAsset(HashSet<string> assets) => AddName(assets, EffectName);

    /// <summary>Starts a flight, which the given entity keeps going.</summary>
    protected void Launch(Entity owner, BrixEntityEffectMove mover, Vector3 from, Vector3 to)
    {
        (mover.EffectName, mover.StartPos, mover.EndPos) = (EffectName, from, to);
        owner.AddComponent(mover);
        effects.Add(mover);
        mover.StartMove(EntityAct.ActSpeed);
    }

    protected override void OnEnd()
    {
        foreach (var mover in effects)
        {
            mover.OnDestroy();
            mover.LifeOver = true;
        }

        effects.Clear();
    }
}
