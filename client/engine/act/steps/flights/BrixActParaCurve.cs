using System.Numerics;
using Stage;

namespace BrixEngine.Implement;

/// <summary>Throws a thing from the top of the actor to a place in the world: level at first, then falling.</summary>
[ActTypeName(ActType.ParaCurve), DisplayName("Throw to a place")]
public sealed class BrixActParaCurve : BrixActComponent
{
    private Entity? copy;
    private Vector3 start;

    [DisplayName("Template")]
    public string EffectName { get; set; } = "gui_huoqujineng_guiji";

    /// <summary>In seconds of act time.</summary>
    public float FlyTime { get; set; } = 1;

    /// <summary>Where it lands.</summary>
    public Vector3 Pos { get; set; }

    /// <summary>The direction of the last throw.</summary>
    public Vector3 Ori { get; set; }

    public override ActType ActType => ActType.ParaCurve;

    public override void GetNamedAssets(HashSet<string> assets) => AddName(assets, EffectName);

    public override void Update()
    {
        var flown = LocalTime - TriggerTime;
        if (flown >= FlyTime)
        {
            OnEnd();
            return;
        }

        var share = flown / FlyTime;
        copy?.Position = start + (Pos - start) * new Vector3(share, share * share, share);
    }

    protected override void OnTrigger()
    {
        start = Entity.Position + Vector3.UnitY * Entity.Bound.Size.Y;
        Ori = (Pos - start).Unit();
        copy = (Entity)Scene.AddEntity(EffectName);
        copy.Position = start;
        copy.Load();
    }

    protected override void OnEnd()
    {
        copy?.Destroy();
        copy = null;
    }
}
