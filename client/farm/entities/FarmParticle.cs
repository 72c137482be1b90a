using System.Numerics;
using Stage;
using Utils;

namespace BrixGame;

/// <summary>A particle effect on the farm. It can be played again and again.</summary>
[ForScripts]
public class FarmParticle : GameBaseEntity
{
    private List<ParticleSystem> mParticleSystem = [];

    /// <summary>Called whenever the effect has loaded.</summary>
    public SafeAction LoadEndAction;

    /// <summary>Loads and plays the effect at once.</summary>
    public FarmParticle(string name)
    {
        (BuildingResType, ResName) = (BuildingResType.BuildRes3D, name);
        Load3D();
    }

    /// <summary>An effect that goes with something else. It waits for <see cref="Load"/>.</summary>
    public FarmParticle(string name, Transform? parent) => (BuildingResType, ResName, ParentTransform) = (BuildingResType.BuildRes3D, name, parent);

    /// <summary>Seconds that are left to it.</summary>
    public float ActiveTime { get; set; }

    public Transform? ParentTransform { get; private set; }

    public void Load() => Load3D();

    public string GetName() => ResName;

    /// <summary>Plays the effect from its start.</summary>
    public void RestInfo(bool restart = true)
    {
        if (!DisplayObj)
            return;

        DisplayObj!.SetActive(true);
        foreach (var system in mParticleSystem)
        {
            system.Clear();
            system.Play();
        }
    }

    public void DisActive() => Visible = false;

    /// <summary>Lets the effect go with something else, or with nothing any more.</summary>
    public void SetParticleParent(Transform? parent)
    {
        ParentTransform = parent;
        if (!DisplayObj)
            return;

        var place = DisplayObj!.Transform;
        place.SetParent(parent, keepWorld: false);
        (place.LocalScale, place.LocalPosition, place.LocalRotation) = (Vector3.One, Vector3.Zero, Quaternion.Identity);
    }

    protected override void OnLoad3DRes(string name, StageObject? thing)
    {
        base.OnLoad3DRes(name, thing);
        if (ParentTransform)
            SetParticleParent(ParentTransform);

        if (thing is SceneObject effect)
        {
            mParticleSystem = effect.GetAllInChildren<ParticleSystem>(includeInactive: true);
            RestInfo();
        }

        LoadEndAction.SafeInvoke();
    }
}
