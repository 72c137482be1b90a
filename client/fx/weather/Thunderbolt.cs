using Stage;

namespace BrixGame;

/// <summary>The one bolt of lightning of a scene: the particle systems below it, which wait for their moment.</summary>
public sealed class Thunderbolt : Component
{
    /// <summary>How far to the side of its object it may come down.</summary>
    public float Spread;

    public static Thunderbolt? Instance { get; private set; }

    public void Strike()
    {
        var aside = Chance.Between(-Spread, Spread);
        foreach (var system in SceneObject.GetAllInChildren<ParticleSystem>())
        {
            system.Transform.LocalPosition = system.Transform.LocalPosition with { X = aside };
            system.Clear();
            system.Play();
        }
    }

    protected override void OnCreate() => Instance = this;

    protected override void OnDestroy()
    {
        if (Instance == this)
            Instance = null;
    }
}
