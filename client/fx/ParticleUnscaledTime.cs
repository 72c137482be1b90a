using Stage;

namespace BrixGame;

/// <summary>Moves the particle system beside it, and those below, in real time: also while the game stands still.</summary>
public class ParticleUnscaledTime : Behaviour
{
    private ParticleSystem? particle;
    private float timePlaying;
    private bool isPlaying;

    /// <summary>Empties the system and plays it once more.</summary>
    public void ReStrart()
    {
        (isPlaying, timePlaying) = (true, 0);
        particle?.Simulate(0);
    }

    protected override void OnCreate() => particle = Get<ParticleSystem>();

    protected override void OnStart() => ReStrart();

    protected override void OnUpdate()
    {
        if (particle is null || !(particle.Loop || isPlaying))
            return;
        particle.Simulate(Time.UnscaledDelta, restart: false);
        timePlaying += Time.UnscaledDelta;
        if (particle.Loop || timePlaying < particle.Duration)
            return;
        (isPlaying, timePlaying) = (false, 0);
        particle.Simulate(0);
        particle.Clear();
    }
}
