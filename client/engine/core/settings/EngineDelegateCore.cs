using BrixGame;
using Stage;

namespace BrixEngine;

/// <summary>The engine's settings, and the callbacks by which it asks the game and tells it about the update of its resources.</summary>
public class EngineDelegateCore
{
    /// <summary>Answers true for a template that is handed out itself, not as copies.</summary>
    public static Func<SceneObject, bool>? TemplateUnInstantiateRule;

    /// <summary>The names of the bundles that are about to be downloaded.</summary>
    public static Action<string[]>? OnUpdateResource;

    /// <summary>How many bytes there are to download. The game asks the player and then tells the engine to go on.</summary>
    public static Action<int>? OnShowUpdateAlert;

    /// <summary>True when the download starts, false when all of it is there.</summary>
    public static Action<bool>? StratOrEndDownload;

    /// <summary>The server's list or files cannot be had, after several tries. The engine waits for <see cref="IProjectResource.RetryUpdate"/>.</summary>
    public static Action<bool>? NetWorkError;

    /// <summary>A file could not be fetched or written. Arguments: file name, reason; for a failed write "WRITE_ERROR", file name.</summary>
    public static Action<string, string>? NetWorkDownWWWError;

    /// <summary>Whether resources are updated from the content server, and taken from the data folder where they are there.</summary>
    public static bool DynamicResource;

    /// <summary>Whether the server has said that there are no updates, so that earlier ones are of no use any more.</summary>
    public static bool DropDownloads;

    /// <summary>The speed of a new actor.</summary>
    public static float DefaultMoveSpeed = 8;

    [ForScripts] public static float MaxSoundVolume = 0.8f;
    [ForScripts] public static float MaxBGMVolume = 0.8f;

    /// <summary>Seconds that a sound takes to fade in or out.</summary>
    public static float VolumeDuration = 1;

    public static float Default3DAudioMinDistance = 2;
    public static float Default3DAudioMaxDistance = 20;

    /// <summary>0 is the same from everywhere, 1 comes from its place.</summary>
    public static float DefaultEffectSpatialBlend;

    public static float DefaultReverbZoneMix = 1;

    public static MixerGroup? DefaultBGMMixerGroup;
    public static MixerGroup? DefaultEffectMixerGroup;

    /// <summary>Lets the edition for trying things out at a desk read its packaged folder instead of a developer's.</summary>
    public static bool TestMobile;
}
