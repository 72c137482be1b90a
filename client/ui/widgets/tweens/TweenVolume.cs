/*
 * Writes the eased number to the volume of the object's AudioSource, which is looked up on first
 * use.
 */
using Stage;

namespace BrixGame;

/// <summary>Fades a sound.</summary>
[ForScripts]
public class TweenVolume : FloatTween
{
    private AudioSource? source;

    public TweenVolume() => from = to = 1;

    public override float value
    {
        get => Source?.Volume ?? 0;
        set
        {
            if (Source is not { } source)
                return;
            source.Volume = value;
            // At 0.01 or below the source is switched off; a louder value switches it on again.
            source.Enabled = value > 0.01f;
        }
    }

    private AudioSource? Source
    {
        get
        {
            if (source)
                return source;
            source = Get<AudioSource>();
            if (source is null)
            {
                // Reading the value can lead here, too. Disabling the tween stops its updates, so
                // the error is not logged every frame.
                Log.Error($"{SceneObject.Path}: a tween of the volume needs an audio source");
                Enabled = false;
            }

            return source;
        }
    }

    public static TweenVolume Begin(SceneObject sceneObject, float duration, float targetVolume) => BeginTo<TweenVolume>(sceneObject, duration, targetVolume);
}
