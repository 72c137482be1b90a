namespace BrixEngine.Implement;

/// <summary>How far a list of bundles is, by their sizes: one number for the loading bar, which never goes back.</summary>
public sealed class LoadingProgress : ResList
{
    // The bundles that count, each with the part of it that has been seen.
    private readonly Dictionary<BrixBundle, float> progressMap = [];
    private long mTotalSize;
    private bool isCounting;
    private bool mDone;

    /// <summary>Hears in every frame how far the list is, from 0 to 1.</summary>
    public Action<float>? ProgressHandler { get; set; }

    /// <summary>Called in the frame after the last report, also when there was nothing to wait for.</summary>
    public Action? OnEnd { get; set; }

    /// <summary>Forgets the list and who listens.</summary>
    public void Clear()
    {
        mListRes.Clear();
        progressMap.Clear();
        (ProgressHandler, OnEnd) = (null, null);
        (mTotalSize, isCounting, mDone) = (0, false, false);
    }

    /// <summary>Begins to watch what has been listed.</summary>
    public override void Start()
    {
        if (mListRes.Count == 0)
            Logger.GetFile(LogFile.Res).LogWarning(" mListRes.Count == 0");

        foreach (var name in mListRes.Keys)
        {
            if (ResourceMgr.GetBundle(name) is not { } bundle)
                Logger.GetFile(LogFile.Res).LogWarning(name + " not find in TolkBundle");
            else if (progressMap.TryAdd(bundle, 0))
                mTotalSize += bundle.Size;
        }

        isCounting = true;
    }

    public override void Update()
    {
        if (mDone)
        {
            var end = OnEnd;
            Clear();
            // It may set up a new list.
            end?.Invoke();
        }

        if (!isCounting)
            return;

        var loaded = 0L;
        foreach (var bundle in progressMap.Keys)
            loaded += (long)((double)UpdateProgress(bundle) * bundle.Size);

        mDone = loaded == mTotalSize;
        ProgressHandler?.Invoke(mTotalSize == 0 ? 0 : (float)loaded / mTotalSize);
    }

    private float UpdateProgress(BrixBundle bundle)
    {
        var isDownload = mListRes[bundle.Name];
        var progress = isDownload ? ResourceMgr.GetDownloaded(bundle.Name) : GetLoaded(bundle.Name);
        return progressMap[bundle] = Math.Max(progressMap[bundle], progress);
    }

    private float GetLoaded(string name) => ResourceMgr.IsBundleCached(name) ? 1 : ResourceMgr.GetDownloadResource(name)?.Loader.Progress ?? 0;
}
