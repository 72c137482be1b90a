using Stage;

namespace BrixEngine.Implement;

/// <summary>Sounds that are in no bundle; each is read once and kept.</summary>
public sealed class WWWAudioGroup(ResourceMgr manager) : ResComponent
{
    private readonly Dictionary<string, SoundClip> mDicAudio = [];

    /// <summary>Calls back with the sound; with none when the file is missing or no sound.</summary>
    public void GetAudioClip(string name, Action<string, SoundClip?> callback)
    {
        if (GetAudio(name) is { } known)
            callback(name, known);
        else
            manager.WWWFileGroup.GetByteFile(name, (_, bytes) => callback(name, GetAudio(name) ?? OnLoadAudio(name, bytes)));
    }

    public SoundClip? GetAudio(string name) => mDicAudio.GetValueOrDefault(name);

    /// <summary>Forgets the sounds; those that are playing play on.</summary>
    public void RemoveAllAsset() => mDicAudio.Clear();

    private SoundClip? OnLoadAudio(string name, byte[]? file)
    {
        if (file is null)
            return null;

        try
        {
            return mDicAudio[name] = SoundClip.Decode(file, name);
        }
        catch (InvalidDataException e)
        {
            Logger.GetFile(LogFile.Res).LogError($"{name} is no sound: {e.Message}");
            return null;
        }
    }
}
