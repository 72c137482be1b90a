using BrixGame;
using Stage;

namespace BrixEngine;

/// <summary>Plays sounds by name. One that cannot start, because its object is not active, is none.</summary>
public interface IBrixAudioMgr
{
    [ForScripts]
    AudioSource? AddSound(string name, SceneObject sceneObject, bool loop, bool removeAtEnd, AudioType type, bool notFade);

    AudioSource? AddSound(in PlayAudioInfo info);

    /// <summary>Removes a sound: at once, or a looping one by fading it out.</summary>
    [ForScripts]
    void RemoveSound(AudioSource? source, bool needFade);

    /// <summary>Lets sounds be heard again after <see cref="StopAudio"/>.</summary>
    void PlayAudio();

    /// <summary>Silences everything, also what is added from now on.</summary>
    void StopAudio(bool fade);
}
