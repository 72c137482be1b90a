/*
 * Starts a sound by attaching an AudioClipLoader, sets up the source that the loader made and only
 * then asks for the clip. AddSound and RemoveSound fill and clear two lists that Update works
 * through: one counts down the sounds that leave at their end, the other moves volumes along their
 * fades. Neither list advances unless Update is called regularly. IsMute links StopAudio and
 * PlayAudio to AddSound, which keeps new sources from starting while it is set.
 */
using Stage;

namespace BrixEngine.Implement;

/// <summary>Plays sounds by name, fades looping ones in and out, and clears away those that have ended.</summary>
public sealed class BrixAudioMgr : IBrixAudioMgr
{
    /// <summary>The sounds that leave at their end, with the seconds of their clips that are still to play.</summary>
    private readonly List<(AudioSource Source, float? TimeLeft)> autoDestoryAudios = [];
    private readonly List<AudioInfo> needFadeAudios = [];

    public bool IsMute { get; private set; }

    public static float GetVolumeByType(AudioType type) =>
        type == AudioType.AUDIO_TYPE_BGM ? EngineDelegateCore.MaxBGMVolume : EngineDelegateCore.MaxSoundVolume;

    /// <summary>What fetched the clip of the source.</summary>
    public static AudioClipLoader? GetReleatedLoader(AudioSource? source)
    {
        if (!source)
            return null;

        var components = source!.SceneObject.Components;
        for (var i = 0; i < components.Count; i++)
        {
            // An object can carry several sounds, so the loader is matched by its source and not
            // just by its class.
            if (components[i] is AudioClipLoader loader && loader.AudioSource == source)
                return loader;
        }

        return null;
    }

    public AudioSource? AddSound(string name, SceneObject sceneObject, bool loop, bool removeAtEnd, AudioType type, bool notFade)
    {
        var info = new PlayAudioInfo
        {
            SceneObject = sceneObject,
            Type = type,
            Name = name,
            Loop = loop,
            RemoveAtEnd = removeAtEnd,
            NotFade = notFade,
        };
        if (type == AudioType.AUDIO_TYPE_BGM)
        {
            // Music keeps the struct's zeros for blend, reverb and distances, and the other
            // overload writes them to the source.
            info.MixerGroup = EngineDelegateCore.DefaultBGMMixerGroup;
        }
        else
        {
            info.MixerGroup = EngineDelegateCore.DefaultEffectMixerGroup;
            info.SpatialBlend = EngineDelegateCore.DefaultEffectSpatialBlend;
            info.ReverbZoneMix = EngineDelegateCore.DefaultReverbZoneMix;
            info.MinDistance = EngineDelegateCore.Default3DAudioMinDistance;
            info.MaxDistance = EngineDelegateCore.Default3DAudioMaxDistance;
        }

        return AddSound(info);
    }

    public AudioSource? AddSound(in PlayAudioInfo info)
    {
        var loader = info.SceneObject.Add<AudioClipLoader>();
        (loader.ResName, loader.Type) = (info.Name, info.Type);
        // An object that has not been active gives the loader no source. The loader must go too,
        // or it would make a source later that nobody has set up.
        if (loader.AudioSource is not { } source)
        {
            StageObject.DestroyNow(loader);
            return null;
        }

        var volume = GetVolumeByType(info.Type);
        (source.PlayOnStart, source.Loop, source.Volume, source.IsMuted) = (!IsMute, info.Loop, volume, volume <= 0);
        (source.Group, source.SpatialBlend, source.ReverbZoneMix) = (info.MixerGroup, info.SpatialBlend, info.ReverbZoneMix);
        (source.MinDistance, source.MaxDistance) = (info.MinDistance, info.MaxDistance);
        // Comes after the settings, since the loader reads PlayOnStart when the clip arrives.
        loader.LoadSound();

        if (info.Loop && !IsMute && !info.NotFade)
        {
            // The fade takes the source's present volume as its start, so the 0 must be set first.
            // Half-way to a volume of 0.8 it gives 0.8 + (0 - 0.8) * 0.5 = 0.4.
            source.Volume = 0;
            FadeIn(source);
        }
        else if (!info.Loop && info.RemoveAtEnd)
        {
            // The length is unknown until the clip is there; null marks that for RemoveWhenEnded.
            autoDestoryAudios.Add((source, null));
        }

        return source;
    }

    public void RemoveSound(AudioSource? source, bool needFade)
    {
        if (source is null)
            return;

        // A fade stands still while its source does not play, so a silent sound would never reach
        // its end and is removed at once instead.
        if (needFade && source is { Loop: true, IsPlaying: true })
        {
            FadeOut(source, remove: true);
            return;
        }

        // The loader is looked up while the source still lives, because the search gives up on a
        // dead one. Its end returns the clip or cancels the pending request.
        StageObject.Destroy(GetReleatedLoader(source));
        StageObject.Destroy(source);
        autoDestoryAudios.RemoveAll(entry => entry.Source == source);
        needFadeAudios.RemoveAll(fade => fade.AudioSource == source);
    }

    public void PlayAudio()
    {
        IsMute = false;
        foreach (var source in SceneObject.FindAll<AudioSource>())
        {
            if (!source.Enabled)
                continue;

            // A one-shot sound that was stopped is not played again. The flag matters to sounds
            // whose clip is still on its way: they start when it comes.
            if (!source.Loop || !source.Clip)
            {
                source.PlayOnStart = true;
            }
            else if (!source.IsPlaying)
            {
                source.Volume = 0;
                FadeIn(source);
                source.Play();
            }
            else if (needFadeAudios.Exists(fade => fade.AudioSource == source && fade is { IsFadeIn: false, RemoveAtEnd: false }))
            {
                // StopAudio's fade-out is still running, so the sound turns back from the volume
                // it has now. A fade-out that ends in removal is left to finish.
                FadeIn(source);
            }
        }
    }

    public void StopAudio(bool fade)
    {
        IsMute = true;
        foreach (var source in SceneObject.FindAll<AudioSource>())
        {
            // There is nothing to stop yet, but the loader would start the sound on the clip's
            // arrival.
            if (!source.Clip)
                source.PlayOnStart = false;
            else if (fade && source is { Loop: true, IsPlaying: true })
                FadeOut(source, remove: false);
            else if (source.IsPlaying)
                source.Stop();
        }
    }

    public void Update()
    {
        var passed = BrixRootCore.RealTime.DeltaTime;
        // Runs backwards because an entry may be removed during its own turn; those still to come
        // keep their index.
        for (var i = autoDestoryAudios.Count - 1; i >= 0; i--)
            RemoveWhenEnded(i, passed);

        for (var i = needFadeAudios.Count - 1; i >= 0; i--)
            Fade(needFadeAudios[i], passed);
    }

    private void RemoveWhenEnded(int index, float passed)
    {
        var (source, timeLeft) = autoDestoryAudios[index];
        if (!source)
        {
            autoDestoryAudios.RemoveAt(index);
        }
        else if (source.Clip is { } clip)
        {
            // With a null time the subtraction is null too, so the first turn with a clip takes
            // its full length. A clip of 2 seconds at pitch 1 and steps of 0.5 goes 2, 1.5, 1,
            // 0.5, 0 and is removed at -0.5.
            var left = timeLeft - passed * source.Pitch ?? clip.Length;
            autoDestoryAudios[index] = (source, left);
            if (left < 0)
                RemoveSound(source, needFade: false);
        }
        else if (GetReleatedLoader(source) is not { IsMissing: false })
        {
            // No loader, or one that found no clip: waiting would never end. While the loader is
            // still fetching, the entry stays.
            RemoveSound(source, needFade: false);
        }
    }

    private void Fade(AudioInfo fade, float passed)
    {
        var source = fade.AudioSource;
        if (!source)
        {
            needFadeAudios.Remove(fade);
            return;
        }

        if (!fade.IsFadeIn && !source.Clip)
        {
            RemoveSound(source, needFade: false);
            return;
        }

        // Until the clip is there and plays, the time of the fade stands still.
        if (!source.IsPlaying)
            return;

        fade.TimeLeft -= passed;
        // SetVolume counts a time below 0 as 0, so an overshooting last step still lands on the
        // end volume.
        fade.SetVolume();
        if (fade.TimeLeft > 0)
            return;

        needFadeAudios.Remove(fade);
        if (fade.RemoveAtEnd)
            RemoveSound(source, needFade: false);
        else if (!fade.IsFadeIn)
            source.Stop();
    }

    private void FadeIn(AudioSource source) => AddFade(source).SetFadeIn();

    private void FadeOut(AudioSource source, bool remove) => AddFade(source).SetFadeOut(remove);

    /// <summary>A sound has one fade at a time: the latest.</summary>
    private AudioInfo AddFade(AudioSource source)
    {
        needFadeAudios.RemoveAll(fade => fade.AudioSource == source);
        // The kind decides the volume a fade-in ends at; a source without a loader counts as an
        // effect.
        var added = new AudioInfo(source, GetReleatedLoader(source)?.Type ?? AudioType.AUDIO_TYPE_EFFECT);
        needFadeAudios.Add(added);
        return added;
    }
}
