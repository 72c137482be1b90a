using Stage;

namespace BrixEngine;

/// <summary>A sound to be played, and how.</summary>
public struct PlayAudioInfo
{
    /// <summary>The object that gets the sound, which dies with it.</summary>
    public SceneObject SceneObject;

    public AudioType Type;

    /// <summary>The clip's asset name.</summary>
    public string Name;

    public bool Loop;

    /// <summary>Removes a sound that does not loop when it has ended.</summary>
    public bool RemoveAtEnd;

    /// <summary>Starts a looping sound at its full volume.</summary>
    public bool NotFade;

    public MixerGroup? MixerGroup;

    /// <summary>0 is the same from everywhere, 1 comes from its place.</summary>
    public float SpatialBlend;

    /// <summary>How much of it goes into the echo of a place; 0 for none.</summary>
    public float ReverbZoneMix;

    public float MinDistance;
    public float MaxDistance;
}
