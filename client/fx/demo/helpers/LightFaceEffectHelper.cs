using Stage;

namespace BrixGame;

/// <summary>Marks the light of a scene for the tools.</summary>
public sealed class LightFaceEffectHelper : Behaviour
{
    private const float Delay = 0.5f;

    /// <summary>Has no effect: the light face sets itself up.</summary>
    public void SetLight()
    {
    }

    protected override void OnStart() => CallLater(SetLight, Delay);
}
