namespace BrixEngine.Implement;

/// <summary>How a step found a setting that it changes for a while, and that other acts may change meanwhile.</summary>
/// <remarks>
/// A step that begins during another one finds that one's change. If it also ends later, it would put that change back for good:
/// so whoever ends hands on what he found to the next.
/// </remarks>
/// <param name="setting">Tells the settings of one owner apart.</param>
internal sealed class FoundValue<T>(string setting)
{
    private static readonly List<FoundValue<T>> held = [];

    private (object? Owner, string Setting) subject;

    public T Value { get; private set; } = default!;

    public void Keep(object owner, T value)
    {
        Forget();
        (subject, Value) = ((owner, setting), value);
        held.Add(this);
    }

    /// <summary>Answers the value to put back.</summary>
    public T Return()
    {
        var value = Value;
        if (held.IndexOf(this) is >= 0 and var place)
            held.Skip(place + 1).FirstOrDefault(later => later.subject == subject)?.Value = value;

        Forget();
        return value;
    }

    /// <summary>Nothing is put back.</summary>
    public void Forget()
    {
        held.Remove(this);
        (subject, Value) = (default, default!);
    }
}
