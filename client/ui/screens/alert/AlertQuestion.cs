using BrixGame.ScriptHost;
using Stage;

namespace BrixGame;

/// <summary>What a message box shows, and who waits for the answer.</summary>
internal sealed class AlertQuestion(Alert.AlertType type, string content, string screen)
{
    private readonly int askedIn = Time.FrameCount;
    private (AlertCaptions Captions, int Frame)? before;

    public Alert.AlertType alertType => type;

    public string contentStr => content;

    public string Screen => screen;

    public string iconImage { get; init; } = "";

    public int diamond_count { get; init; }

    public int[] itemids { get; init; } = [];

    public int[] itemCounts { get; init; } = [];

    /// <summary>Hears every answer.</summary>
    public Action<CloseEvent>? closeAction { get; init; }

    /// <summary>Hears a yes, if nobody hears every answer.</summary>
    public Action? confirmAction { get; init; }

    public AlertCaptions Captions { get; set; }

    public string Countdown { get; set; } = "";

    public bool IsAwaited => closeAction is not null || confirmAction is not null;

    /// <summary>Whether it is a notice that somebody waits to have confirmed.</summary>
    public bool IsDue => type == Alert.AlertType.Alert2 && closeAction is null && confirmAction is not null;

    public bool IsHeardBy(Delegate[] listeners) => listeners.Contains(closeAction) || listeners.Contains(confirmAction);

    /// <summary>Whether the same method of the same object hears every answer: then one answer serves for both.</summary>
    public bool HasListenerOf(AlertQuestion other) => closeAction is { } mine && other.closeAction is { } theirs && ScriptCallable.Behind(mine) == ScriptCallable.Behind(theirs);

    /// <summary>Changes the captions while the question is open.</summary>
    public void SetCaptions(AlertCaptions captions)
    {
        if (Time.FrameCount != askedIn && before?.Frame != Time.FrameCount)
            before = (Captions, Time.FrameCount);
        Captions = captions;
    }

    /// <summary>Captions that were set just before another question is asked are meant for that one: this one gets its own back.</summary>
    public AlertCaptions? TakeFreshCaptions()
    {
        if (before is not var (own, frame) || frame != Time.FrameCount)
            return null;
        var fresh = Captions;
        (Captions, before) = (own, null);
        return fresh;
    }

    /// <summary>A caller that fails is logged; the questions behind this one still come back.</summary>
    public void Tell(CloseEvent.CloseTypes answer)
    {
        try
        {
            if (closeAction is not null)
                closeAction(new CloseEvent(answer));
            else if (answer == CloseEvent.CloseTypes.Yes)
                confirmAction?.Invoke();
        }
        catch (Exception e)
        {
            Log.Error($"The answer to \"{content}\" failed: {e}");
        }
    }
}
