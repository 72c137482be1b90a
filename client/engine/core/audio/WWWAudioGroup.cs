using Stage;

namespace BrixEngine.Implement;

/// <summary>Sounds that are in no bundle; each is read once and kept until the scene is left.</summary>
public sealed class WWWAudioGroup : ResTypeGroup
{
    /// <summary>Calls back with the sound; with none when the file is missing or no sound.</summary>
    public void GetAudioClip(string name, Action<string, SoundClip?> callback, LoadPriority priority = LoadPriority.Default)
    {
        if (string.IsNullOrEmpty(name))
            return;

        if (HasLoaded(name))
        {
            callback(name, GetAudio(name));
            return;
        }

        var resource = Join(name, priority) ?? CreateResource(name, priority);
        resource.AddGotAudioCallback(callback);
        resource.LoadRes();
    }

    public SoundClip? GetAudio(string name) => GetAsset(name) as SoundClip;

    protected override Resource CreateResource(string name, LoadPriority priority)
    {
        var resource = base.CreateResource(name, priority);
        resource.Loader.WWWType = WWWType.Audio;
        resource.AddGotAudioCallback(OnLoadAudio);
        return resource;
    }

    private void OnLoadAudio(string name, SoundClip? clip)
    {
        if (HasLoaded(name))
            Logger.GetFile(LogFile.Res).LogError(name + " already in mDicAudio");
        if (clip is not null)
            SetAsset(name, clip);
    }
}
