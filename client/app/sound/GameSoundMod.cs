using BrixEngine;
using BrixGame.Events;
using Stage;
using Utils;

namespace BrixGame;

/// <summary>The game's sounds and its music: starts only what the player wants to hear.</summary>
[ForScripts]
public static class GameSoundMod
{
    private const string MainTheme = "MainTheme.mp3";

    /// <summary>Below these a volume counts as off.</summary>
    private const float MinMaxBGMVolume = 0.1f;
    private const float MinMaxSoundVolume = 0.1f;

    private static string lastPlayMusic = "";

    /// <summary>Plays a sound from an object's place and for its life; none when such sounds are off.</summary>
    public static AudioSource? AddSound(
        string name,
        SceneObject owner,
        bool loop = false,
        bool removeAtEnd = true,
        AudioType type = AudioType.AUDIO_TYPE_EFFECT,
        bool notFade = false)
    {
        var isOn = type switch
        {
            AudioType.AUDIO_TYPE_EFFECT => EngineDelegateCore.MaxSoundVolume >= MinMaxSoundVolume,
            AudioType.AUDIO_TYPE_BGM => EngineDelegateCore.MaxBGMVolume >= MinMaxBGMVolume,
            _ => false,
        };
        return isOn ? BrixRootCore.BrixAudioMgr.AddSound(name, owner, loop, removeAtEnd, type, notFade) : null;
    }

    /// <summary>Plays a sound that belongs to no object of the scene.</summary>
    public static AudioSource? AddSoundForScript(string name, bool loop = false, bool removeAtEnd = true, AudioType type = AudioType.AUDIO_TYPE_EFFECT, bool notFade = false) =>
        AddSound(name, BrixRootCore.Context, loop, removeAtEnd, type, notFade);

    /// <summary>Plays a sound once.</summary>
    public static void AddSound(string name) => AddSoundForScript(name);

    public static void RemoveSound(AudioSource? source) => BrixRootCore.BrixAudioMgr.RemoveSound(source, needFade: true);

    /// <summary>Plays the music from its beginning. As long as music is off, asking for the same piece again changes nothing.</summary>
    public static void PlayBGM(string musicName = MainTheme)
    {
        if (EngineDelegateCore.MaxBGMVolume >= MinMaxBGMVolume || musicName != lastPlayMusic)
            BrixRoot.Scene.RemoveBackgroundMusic();

        BrixRoot.Scene.AddBackgroundMusic(musicName);
        lastPlayMusic = musicName;
    }

    public static void StopBGM() => BrixRoot.Scene.RemoveBackgroundMusic();

    /// <summary>Lets the player hear at once what the volume sliders do.</summary>
    public static void Start() => Setting.OnActVolumeAdjustMent += OnActVolumeAdjustMent;

    /// <summary>The player has moved a volume slider. Effects that play already keep their volume.</summary>
    public static void OnActVolumeAdjustMent(SETTING_PARAM key, float value)
    {
        if (key == SETTING_PARAM.Key_Sound)
            EngineDelegateCore.MaxSoundVolume = value;
        if (key != SETTING_PARAM.Key_Music)
            return;

        var wasOff = EngineDelegateCore.MaxBGMVolume < MinMaxBGMVolume;
        EngineDelegateCore.MaxBGMVolume = value;
        if (value < MinMaxBGMVolume)
            StopBGM();
        else if (wasOff)
            PlayBGM();
        else if (BrixRoot.Scene.BackMusic is { IsDestroyed: false } music)
            music.Volume = value;
    }
}
