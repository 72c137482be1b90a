using Stage;

namespace BrixEngine.Implement;

/// <summary>Ends an effect that nobody holds: when its particles have played out, and at the latest with its scene.</summary>
internal sealed class LeftEffect : BrixEntityComponent
{
    private readonly double sceneStart = Time.SceneStart;
    private List<ParticleSystem> systems = [];

    public override void OnLoadSceneObject() => systems = Entity!.SceneObject!.GetAllInChildren<ParticleSystem>();

    public override void Update()
    {
        var hasPlayedOut = systems.Count > 0 && !systems.Exists(static system => system.IsAlive);
        if (hasPlayedOut || Time.SceneStart != sceneStart)
            Entity!.World.DelEntity(Entity);
    }
}
