namespace BrixEngine;

/// <summary>What a sound is for. Each kind has a volume of its own in the settings.</summary>
public enum AudioType
{
    AUDIO_TYPE_EFFECT = 10,
    AUDIO_TYPE_BGM = 20,
}
