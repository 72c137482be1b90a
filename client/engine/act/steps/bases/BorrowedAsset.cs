using Stage;

namespace BrixEngine.Implement;

/// <summary>An asset that a step holds from when it asks until it gives it back. One that arrives after that is never seen.</summary>
/// <param name="onArrival">Called when it is there, perhaps within the call that asks.</param>
internal sealed class BorrowedAsset<T>(Action onArrival, LoadPriority priority = LoadPriority.Default)
    where T : StageObject
{
    private ObjectRes? request;

    public T? Asset => request?.Object as T;

    /// <summary>Does nothing while it is held or on its way.</summary>
    public void Ask(string? name)
    {
        if (request is not null || string.IsNullOrEmpty(name))
            return;

        request = new ObjectRes { Name = name, Priority = priority, OnResLoaded = onArrival };
        request.Load();
    }

    public void GiveBack()
    {
        request?.Destroy();
        request = null;
    }
}
