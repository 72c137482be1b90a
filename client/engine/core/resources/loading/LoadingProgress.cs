namespace BrixEngine.Implement;

/// <summary>How far a list of bundles is, by their sizes: one number for the loading bar, which never goes back.</summary>
public sealed class LoadingProgress : ResComponent
{
    // The bundles that count, each with the part of it that has been seen.
    private readonly Dictionary<BrixBundle, float> progressMap = [];
    private Func<string, float>? measure;
    private Action<float>? progressHandler;
    private Action? onEnd;
    private bool mDone;

    /// <summary>
    /// Watches these bundles; earlier ones are forgotten. The end is told in the frame after the handler got 1, also when
    /// there is nothing to wait for.
    /// </summary>
    /// <param name="measure">How much of a bundle is there, from 0 to 1.</param>
    public void SetProgress(IEnumerable<BrixBundle> bundles, Func<string, float> measure, Action<float>? handler, Action? end)
    {
        Clear();
        foreach (var bundle in bundles)
            progressMap[bundle] = 0;

        (this.measure, progressHandler, onEnd) = (measure, handler, end);
    }

    public override void Update()
    {
        if (mDone)
        {
            var end = onEnd;
            Clear();
            // It may set up a new list.
            end?.Invoke();
        }

        if (measure is null)
            return;

        long loaded = 0, total = 0;
        foreach (var (bundle, seen) in progressMap)
        {
            var progress = Math.Max(seen, measure(bundle.Name));
            progressMap[bundle] = progress;
            loaded += (long)(progress * bundle.Size);
            total += bundle.Size;
        }

        mDone = loaded == total;
        progressHandler?.Invoke(mDone ? 1 : (float)loaded / total);
    }

    private void Clear()
    {
        progressMap.Clear();
        (measure, progressHandler, onEnd, mDone) = (null, null, null, false);
    }
}
