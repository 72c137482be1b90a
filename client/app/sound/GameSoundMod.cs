using BrixEngine;
using Stage;

namespace BrixGame;

/// <summary>The game's sounds.</summary>
public static class GameSoundMod
{
    /// <summary>A volume below this counts as off.</summary>
    private const float MinMaxSoundVolume = 0.1f;

    /// <summary>Plays an effect once.</summary>
    public static void AddSound(string name)
    {
        if (EngineDelegateCore.MaxSoundVolume >= MinMaxSoundVolume)
            BrixRootCore.ResMgr.GetAsset(name, Play);
    }

    private static void Play(string name, StageObject? asset)
    {
        if (asset is not SoundClip clip)
            return;

        var source = new SceneObject(name).Add<AudioSource>();
        (source.Clip, source.Volume) = (clip, EngineDelegateCore.MaxSoundVolume);
        source.Play();
        TimerMod.SetTimeout(() =>
        {
            StageObject.Destroy(source.SceneObject);
            BrixRootCore.ResMgr.ReleaseAsset(name, clip);
        }, clip.Length, loop: false, canPause: false);
    }
}
