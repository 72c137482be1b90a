/*
 * Play drops whatever came before, fetches a recording through the publisher and, once it arrives,
 * lets Speak put it on a new scene object. Stop ends both a pending fetch and a sounding clip.
 */
using System.Runtime.InteropServices;
using Stage;

namespace BrixGame;

/// <summary>Fetches recordings from the publisher by their keys and plays them, one at a time.</summary>
internal sealed class VoicePlayer(PublisherLine publisher)
{
    /// <summary>The name of the object that speaks.</summary>
    public const string Speaker = "HostVoice";

    private const float FullVolume = 10;

    private AudioSource? source;
    private object? wanted;

    /// <summary>From 0 to 10.</summary>
    public float Volume { get; set; } = FullVolume;

    public void Play(string key)
    {
        Stop();
        // A fresh object marks this request, so even the same key asked for twice yields two
        // marks, and only the latest answer passes the check below.
        var request = wanted = new object();
        publisher.Get("voices?key=" + Uri.EscapeDataString(key), recording =>
        {
            if (wanted != request)
                return;

            if (recording is null)
                HostAnswers.Tip("HostNoRecording");
            else
                Speak(MemoryMarshal.Cast<byte, short>(recording).ToArray());
        });
    }

    public void Stop()
    {
        // An answer still under way then no longer matches its request and is dropped.
        wanted = null;
        if (source)
            StageObject.Destroy(source!.SceneObject);
        source = null;
    }

    private void Speak(short[] samples)
    {
        // Volume is read only here: a later change counts from the next recording on.
        source = new SceneObject(Speaker).Add<AudioSource>();
        (source.PlayOnStart, source.Volume) = (false, Math.Clamp(Volume / FullVolume, 0, 1));
        source.Clip = new SoundClip("voice", samples, channels: 1, Microphone.Rate);
        source.Play();
    }
}
