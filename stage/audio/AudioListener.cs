namespace Stage;

/// <summary>The ear: sounds in space are heard from its object. Of several the one that was enabled last hears.</summary>
public sealed class AudioListener : Component
{
    private static readonly List<AudioListener> active = [];

    /// <summary>The one that hears; null when all are off.</summary>
    public static AudioListener? Current => active.Count > 0 ? active[^1] : null;

    internal override void Activated() => active.Add(this);

    internal override void Deactivated() => active.Remove(this);
}
