using Stage;

namespace BrixEngine.Implement;

/// <summary>Fetches the clip of one sound, starts the sound with it and gives the clip back at its end.</summary>
public sealed class AudioClipLoader : Behaviour
{
    private StageObject? clip;

    /// <summary>The clip's asset name.</summary>
    public string ResName { get; set; } = "";

    public AudioType Type { get; set; }

    /// <summary>What plays the sound; none as long as the object has not been active.</summary>
    public AudioSource? AudioSource { get; private set; }

    /// <summary>Whether the clip cannot be had.</summary>
    public bool IsMissing { get; private set; }

    public void LoadSound()
    {
        if (ResName.Length == 0 || !AudioSource)
            return;

        // Nobody answers for a name that no bundle has.
        IsMissing = !BrixRootCore.ResMgr.HasAsset(ResName);
        BrixRootCore.ResMgr.GetAsset(ResName, OnLoadSound, LoadPriority.PostLoad);
    }

    protected override void OnCreate()
    {
        AudioSource = SceneObject.Add<AudioSource>();
        Scenes.Loaded += AskAgain;
    }

    protected override void OnDestroy()
    {
        Scenes.Loaded -= AskAgain;
        if (clip is null)
            BrixRootCore.ResMgr.ReleaseAssetCallback(ResName, OnLoadSound);
        else
            BrixRootCore.ResMgr.ReleaseAsset(ResName, clip);
    }

    /// <summary>Leaving a scene ends all loads, but not all sounds.</summary>
    private void AskAgain(Scene scene, SceneLoadMode mode)
    {
        if (mode != SceneLoadMode.Single || clip is not null || IsMissing)
            return;

        BrixRootCore.ResMgr.ReleaseAssetCallback(ResName, OnLoadSound);
        LoadSound();
    }

    private void OnLoadSound(string name, StageObject? asset)
    {
        clip = asset;
        if (!AudioSource)
        {
            DestroyNow(this);
            return;
        }

        AudioSource!.Clip = asset as SoundClip;
        IsMissing = !AudioSource.Clip;
        if (AudioSource.PlayOnStart && IsActive)
            AudioSource.Play();
    }
}
