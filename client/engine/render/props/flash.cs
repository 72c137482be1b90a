/*
 * While the component is enabled, one routine alternates short bursts of random brightness with
 * long pauses, and writes each value to a global shader property rather than to any single light.
 */
using System.Collections;
using BrixGame;
using Stage;

namespace BrixEngine;

#pragma warning disable CS8981 // Templates know it by this name.

/// <summary>Lightning: every few seconds the light of the whole level flickers.</summary>
[ForScripts]
public sealed class flash : Behaviour
{
    private const float FirstPause = 3.5f, FlickerSeconds = 0.05f;

    private static readonly int lightFaceScale = ShaderProperty.Number("_LightFaceScale");

    /// <summary>The light between the flashes.</summary>
    public float mLight = 1;

    private Routine? lightning;

    protected override void OnEnable() => lightning = StartRoutine(Flash(), nameof(Flash));

    protected override void OnDisable() => StopRoutine(lightning);

    private static void Shine(float scale) => Shader.Globals.Set(lightFaceScale, scale);

    private IEnumerator Flash()
    {
        yield return Wait.Seconds(FirstPause);
        while (true)
        {
            // A burst lasts 0.5 to 1 second, so about 10 to 20 values at 0.05 seconds each.
            for (var left = Chance.Between(0.5f, 1); left > 0; left -= FlickerSeconds)
            {
                Shine(Chance.Between(mLight, mLight + 1));
                yield return Wait.Seconds(FlickerSeconds);
            }

            // Without this the last random value would stay for the whole pause.
            Shine(mLight);
            yield return Wait.Seconds(Chance.Between(5, 10));
        }
    }
}
