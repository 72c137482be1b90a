/*
 * Moves tints to their targets in unscaled time. Start notes the present tint and the time, and
 * each Update computes the tint from the time passed, so a fade advances only while Update is
 * called.
 */
namespace Stage;

/// <summary>The graphics that are changing their tint; in real time, so that controls react while the game is held.</summary>
internal static class TintFades
{
    private static readonly List<Fade> fades = [];

    public static void Start(Graphic graphic, Color to, float seconds)
    {
        // Two fades would fight over one tint; the new one starts from the tint reached so far.
        fades.RemoveAll(f => f.Graphic == graphic);
        if (seconds <= 0 || graphic.Tint == to)
            graphic.Tint = to;
        else
            fades.Add(new Fade(graphic, graphic.Tint, to, Time.UnscaledNow, seconds));
    }

    public static void Update()
    {
        // Runs backwards because RemoveAt shifts the later entries down.
        for (var i = fades.Count - 1; i >= 0; i--)
        {
            var fade = fades[i];
            var share = Math.Min(1, (float)(Time.UnscaledNow - fade.Start) / fade.Seconds);
            fade.Graphic.Tint = Color.Lerp(fade.From, fade.To, share);
            if (share >= 1 || fade.Graphic.IsDestroyed)
                fades.RemoveAt(i);
        }
    }

    public static void Clear() => fades.Clear();

    private readonly record struct Fade(Graphic Graphic, Color From, Color To, double Start, float Seconds);
}
