namespace Stage;

/// <summary>The question whether the game may look through the machine's cameras. Done when the user has answered.</summary>
public sealed class CameraPermission : IWaitable, IDisposable
{
    /// <summary>The system asks when a camera is opened.</summary>
    private ICameraFeed? asking;

    internal CameraPermission(ICameraFeed? feed) => asking = feed;

    public bool IsGranted { get; private set; }

    public bool IsDone
    {
        get
        {
            if (asking?.IsPermitted is { } answer)
            {
                IsGranted = answer;
                Dispose();
            }
            return asking is null;
        }
    }

    /// <summary>Withdraws the question.</summary>
    public void Dispose()
    {
        asking?.Dispose();
        asking = null;
    }
}
