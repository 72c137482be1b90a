namespace BrixEngine.Implement;

/// <summary>Bounces the actor on a spring, or lets him hop.</summary>
[ActTypeName(ActType.ActorShake), DisplayName("Shake the actor")]
public sealed class BrixActActorShake : BrixActComponent
{
    /// <summary>A stiffer spring flies apart at the rate at which it is stepped.</summary>
    private const float Stiffest = 4000;

    private BrixEntityShake? shake;

    public float Force { get; set; } = 1024;

    public float Spring { get; set; } = 256;

    public float Attenuation { get; set; } = 8;

    /// <summary>Whether it is one hop, by <see cref="InitialSpeed"/> and <see cref="Gravity"/>.</summary>
    public bool GravityMode { get; set; }

    public float InitialSpeed { get; set; } = 5;

    public float Gravity { get; set; } = 9;

    /// <summary>In seconds.</summary>
    public float LifeTime { get; set; } = 1;

    public override ActType ActType => ActType.ActorShake;

    public override string? FindFault() => FindSpringFault(Spring, Attenuation, Stiffest);

    public override void Pause() => shake?.Pause();

    public override void Restart()
    {
        if (shake is { LifeOver: false })
            shake.Restart();
    }

    protected override void OnTrigger()
    {
        shake = Entity.AddComponent<BrixEntityShake>();
        (shake.Force, shake.Spring, shake.Attenuation, shake.ExistTime) = (Force, Spring, Attenuation, LifeTime);
        (shake.GravityMode, shake.InitialSpeed, shake.Gravity) = (GravityMode, InitialSpeed, Gravity);
        shake.StartShake();
    }

    protected override void OnEnd()
    {
        // One that is over has put him down already, and he may have walked uphill since.
        if (shake is { LifeOver: false })
        {
            Entity.DelComponent(shake);
            shake.OnDestroy();
        }

        shake = null;
    }
}
