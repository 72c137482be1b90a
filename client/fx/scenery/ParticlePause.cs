using Stage;

namespace BrixGame;

/// <summary>Shows the particle systems of its object frozen at one moment.</summary>
[ForScripts]
public sealed class ParticlePause : Behaviour
{
    /// <summary>Seconds from their start.</summary>
    public float time;

    private readonly List<ParticleSystem> pss = [];
    private float timed;

    protected override void OnCreate()
    {
        // Its children wake after it, and count as active by their own switches.
        Collect(SceneObject);
        Apply();
    }

    protected override void OnEnable() => Apply();

    protected override void OnUpdate()
    {
        if (time == timed)
            return;

        timed = time;
        Apply();
    }

    private void Collect(SceneObject thing)
    {
        pss.AddRange(thing.GetAll<ParticleSystem>());
        foreach (var child in thing.Transform)
        {
            if (child.SceneObject.ActiveSelf)
                Collect(child.SceneObject);
        }
    }

    private void Apply()
    {
        foreach (var system in pss)
        {
            if (!system)
                continue;

            system.Stop();
            system.Play();
            var moment = time;
            if (system.StartDelay > 0)
                (moment, system.StartDelay) = (time - system.StartDelay, 0);

            system.Simulate(moment);
        }
    }
}
