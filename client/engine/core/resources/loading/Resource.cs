using Stage;
using Utils;

namespace BrixEngine.Implement;

/// <summary>A file that has been asked for: its loader, and who waits for it in which form.</summary>
/// <remarks>A callback stands in its list once, and is called once: also when the file cannot be had, but never after <see cref="Destroy"/>.</remarks>
public sealed class Resource
{
    private readonly ResTypeGroup group;
    private SafeAction<string, string?> mTextLoadCalback;
    private SafeAction<string, byte[]?> mBytesLoadCalback;
    private SafeAction<string, SoundClip?> mAudioLoadCalback;
    private SafeAction<string, Bundle?, bool, LoadPriority> mBundleLoadCallback;
    private SafeAction mSceneResourceLoadCallabck;
    private SafeAction<string, WebRequest> mWWWLoadCalback;

    public Resource(ResTypeGroup group, string name)
    {
        (this.group, Name) = (group, name);
        Loader = new ResourceLoader(group.ResourceMgr, this);
    }

    /// <summary>While it is set, no waiting load begins.</summary>
    public static bool StopLoad { get; set; }

    public string Name { get; }

    public ResourceLoader Loader { get; }

    /// <summary>Whether it is a bundle that only other bundles or a scene have asked for.</summary>
    public bool DependencyResource { get; set; }

    public void AddGotTextCallback(Action<string, string?>? callback) => mTextLoadCalback += callback;

    public void AddGotBytesCallback(Action<string, byte[]?>? callback) => mBytesLoadCalback += callback;

    public void AddGotAudioCallback(Action<string, SoundClip?>? callback) => mAudioLoadCalback += callback;

    /// <param name="callback">Also gets <see cref="DependencyResource"/>, and the priority that the load had in the end.</param>
    public void AddGotBundleCallback(Action<string, Bundle?, bool, LoadPriority>? callback) => mBundleLoadCallback += callback;

    public void AddGotSceneCallback(Action? callback) => mSceneResourceLoadCallabck += callback;

    /// <summary>For a file that is no bundle.</summary>
    public void AddGotWWWCallback(Action<string, WebRequest>? callback) => mWWWLoadCalback += callback;

    public void ReleaseBundleCallback(Action<string, Bundle?, bool, LoadPriority> callback) => mBundleLoadCallback -= callback;

    public void ReleaseWWWCallback(Action<string, WebRequest> callback) => mWWWLoadCalback -= callback;

    /// <summary>Puts the load into the queue, unless it has been there.</summary>
    public void LoadRes()
    {
        if (Loader.State == LoaderState.None)
            group.ResourceMgr.BrixLoaderMgr.AddLoader(Loader);
    }

    /// <summary>The loader is done: everybody gets his answer.</summary>
    public void OnLoadRes()
    {
        // Before the answers: who asks for the same file in his gets a new load.
        group.OnlyRemoveDownResource(this);
        AnswerAll<Action<string, string?>>(mTextLoadCalback, callback => callback(Name, Loader.Text));
        AnswerAll<Action<string, byte[]?>>(mBytesLoadCalback, callback => callback(Name, Loader.Bytes));
        AnswerAll<Action<string, SoundClip?>>(mAudioLoadCalback, callback => callback(Name, Loader.AudioClip));
        AnswerAll<Action<string, Bundle?, bool, LoadPriority>>(mBundleLoadCallback, callback => callback(Name, Loader.AssetBundle, DependencyResource, Loader.Priority));
        AnswerAll<Action>(mSceneResourceLoadCallabck, static callback => callback());
        if (Loader.WWW is { } request)
            AnswerAll<Action<string, WebRequest>>(mWWWLoadCalback, callback => callback(Name, request));
    }

    /// <summary>Gives the load up.</summary>
    public void Destroy() => Loader.Destroy();

    private void AnswerAll<T>(T? callbacks, Action<T> answer)
        where T : Delegate
    {
        foreach (var callback in Delegate.EnumerateInvocationList(callbacks))
        {
            try
            {
                answer(callback);
            }
            catch (Exception e)
            {
                Log.Error($"Who asked for {Name} failed on getting it: {e}");
            }
        }
    }
}
