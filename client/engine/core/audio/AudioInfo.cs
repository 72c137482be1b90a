using Stage;

namespace BrixEngine.Implement;

/// <summary>A sound's way from the volume it has to that of its kind, or into silence.</summary>
public sealed class AudioInfo(AudioSource audioSource, AudioType type)
{
    private float startVolume;

    public AudioSource AudioSource => audioSource;

    /// <summary>Seconds to the end of the fade.</summary>
    public float TimeLeft { get; set; }

    public bool IsFadeIn { get; private set; }

    /// <summary>Whether the sound is removed when it has faded out.</summary>
    public bool RemoveAtEnd { get; private set; }

    public void SetFadeIn() => Set(isFadeIn: true, remove: false);

    public void SetFadeOut(bool remove) => Set(isFadeIn: false, remove);

    /// <summary>Sets the volume that belongs to the time left.</summary>
    public void SetVolume()
    {
        var left = TimeLeft > 0 ? TimeLeft / EngineDelegateCore.VolumeDuration : 0;
        var end = IsFadeIn ? BrixAudioMgr.GetVolumeByType(type) : 0;
        audioSource.Volume = end + (startVolume - end) * left;
    }

    private void Set(bool isFadeIn, bool remove) =>
        (TimeLeft, IsFadeIn, RemoveAtEnd, startVolume) = (EngineDelegateCore.VolumeDuration, isFadeIn, remove, audioSource.Volume);
}
