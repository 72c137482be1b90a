using System.Reflection;
using System.Runtime.CompilerServices;
using BrixGame.ScriptHost;
using Stage;

namespace BrixGame;

/// <summary>What a message box shows, and who waits for the answer.</summary>
internal sealed class AlertQuestion(Alert.AlertType type, string content, string screen)
{
    // Lists that the compiler has made of brackets hide theirs.
    private const BindingFlags Captured = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;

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

    /// <summary>Whether the same is asked again by the same caller: one answer serves for both.</summary>
    public bool Repeats(AlertQuestion other) =>
        content == other.contentStr && IsSame(closeAction, other.closeAction, []) && IsSame(confirmAction, other.confirmAction, []);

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

    /// <summary>Whether two listeners are the same method for the same object. Each lambda comes with a new closure: what it has captured decides.</summary>
    /// <param name="compared">Closures that are being compared already: a lambda can have captured itself.</param>
    private static bool IsSame(object? one, object? other, HashSet<(object?, object?)> compared)
    {
        if (one is Delegate first && other is Delegate second)
        {
            (first, second) = (ScriptCallable.Behind(first), ScriptCallable.Behind(second));
            return first.Method == second.Method && IsSame(first.Target, second.Target, compared);
        }

        return Equals(one, other) || (one?.GetType() is { } closure && closure == other?.GetType() && closure.IsDefined(typeof(CompilerGeneratedAttribute), inherit: false)
            && (!compared.Add((one, other)) || Array.TrueForAll(closure.GetFields(Captured), field => IsSame(field.GetValue(one), field.GetValue(other), compared))));
    }
}
