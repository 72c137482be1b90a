/*
 * Gives play scripts commands that open screens and judge them by their pixels or by what stays
 * alive. Unchanged, Changed and Brightness compare a fresh picture with the one that Remember
 * stored, so Remember has to run first. Confined compares two drawings of its own, and Reopen two
 * counts. A failed check throws the fault of its script line.
 */
using BrixEngine;
using BrixGame;
using Stage;
using Tests.Playing;
using Tests.UI;

namespace Tests.Gallery;

/// <summary>Opens screens, and checks what they leave in the picture and in memory.</summary>
internal sealed class ShowcaseCommands(PlaySession session)
{
    /// <summary>
    /// Empty until Remember runs, and replaced as a whole each time.
    /// </summary>
    private byte[] remembered = [];

    /// <summary>Opens a screen as a script would.</summary>
    [Command(1)]
    public void Show(PlayLine line)
    {
        // The black background is asked for only where the asset exists, as not every page brings
        // it.
        BrixGame.Functions.UI.ShowUI(line.Words[0], withbg: BrixRootCore.ResMgr.HasAsset(FrameMgr.BLACK_BACKGROUND));
        session.WaitFor(line, () => FrameMgr.Instance.GetFrame(line.Words[0]) is { Visible: true }, static () => "it does not open");
    }

    [Command(1)]
    public void TimeScale(PlayLine line) => Time.Scale = line.SignedValue(0);

    [Command(0)]
    public void Remember(PlayLine line) => remembered = Picture();

    [Command(0)]
    public void Unchanged(PlayLine line)
    {
        if (!Picture().AsSpan().SequenceEqual(remembered))
            throw line.Fault("the picture is not the one that was remembered");
    }

    [Command(0)]
    public void Changed(PlayLine line)
    {
        if (Picture().AsSpan().SequenceEqual(remembered))
            throw line.Fault("the picture is still the one that was remembered");
    }

    /// <summary>The picture's brightness must lie between these shares of the remembered one's.</summary>
    [Command(2)]
    public void Brightness(PlayLine line)
    {
        // Both bounds are allowed: an average of 60 against a remembered 80 gives 0.75, which
        // passes for 0.7 to 0.8.
        var share = Light(Picture()) / Light(remembered);
        if (share < line.Value(0) || share > line.Value(1))
            throw line.Fault($"it is {share:F2}");

        // Skips the last of every four bytes, at 3, 7, 11 and so on, so that only the first three
        // channels count.
        static double Light(byte[] pixels) => pixels.Where(static (_, at) => at % 4 != 3).Average(static value => value);
    }

    /// <summary>The particles below an object must be seen, and only inside its rectangle.</summary>
    [Command(1)]
    public void Confined(PlayLine line)
    {
        var mask = ScenePlace.Find(line.Words[0]) ?? throw line.Fault("there is no such object");
        // The frame is advanced once, before both drawings. Between them only the layer of the
        // particles changes, so every differing byte is due to them.
        session.Frame(isShot: true);
        var with = DrawAgain();
        var systems = mask.GetAllInChildren<ParticleSystem>();
        systems.ForEach(static system => system.SceneObject.Layer = Window.UI_HideLayer);
        var without = DrawAgain();
        // All systems go back to the UI layer, so they must have been on it before.
        systems.ForEach(static system => system.SceneObject.Layer = LayerDef.UI);

        var (camera, rect, width) = (FrameMgr.Instance.UICamera!, mask.Rect!, Rendering.Screen!.Width);
        var (min, max) = (camera.WorldToScreen(rect.ToWorldPoint(new(rect.Rect.Min, 0))), camera.WorldToScreen(rect.ToWorldPoint(new(rect.Rect.Max, 0))));
        // Turns a byte's index into the centre of its pixel: at a width of 100, byte 1234 is in
        // pixel 308, at (8.5, 3.5). A pixel can appear once for each changed channel.
        var painted = Enumerable.Range(0, with.Length).Where(at => with[at] != without[at]).Select(at => (X: at / 4 % width + 0.5f, Y: at / 4 / width + 0.5f)).ToList();
        var outside = painted.Count(pixel => pixel.X < min.X || pixel.X > max.X || pixel.Y < min.Y || pixel.Y > max.Y);
        // No change at all is a failure too, as unseen particles would otherwise pass.
        if (painted.Count == 0 || outside > 0)
            throw line.Fault($"of {painted.Count} values that the particles change, {outside} lie outside");
    }

    /// <summary>Opens and destroys a screen that many times, after a first time that fills the pools: nothing may pile up.</summary>
    [Command(2)]
    public void Reopen(PlayLine line)
    {
        Visit(line);
        var before = Count();
        for (var i = 0; i < line.Value(1); i++)
            Visit(line);
        if (Count() is var after && after != before)
            throw line.Fault($"{before} has become {after}");
    }

    private static byte[] DrawAgain()
    {
        Rendering.Draw();
        return Rendering.Read(Rendering.Screen!);
    }

    private byte[] Picture()
    {
        session.Frame(isShot: true);
        return Rendering.Read(Rendering.Shown());
    }

    /// <summary>
    /// The waits give the screen time to run after opening, and to be gone before the next visit or
    /// count.
    /// </summary>
    private void Visit(PlayLine line)
    {
        Show(line);
        session.Wait(0.3f);
        BrixGame.Functions.UI.HideUI(line.Words[0], null, true, false);
        session.Wait(0.4f);
    }

    private Census Count()
    {
        // Borrowed targets are let go after two seconds, and lost textures by the collector.
        session.Wait(2.5f);
        GC.Collect();
        GC.WaitForPendingFinalizers();
        session.Frame(isShot: true);
        // The cast holds only while the installed resource manager is a SlowResources, and throws
        // otherwise.
        return new Census(SceneObject.LiveCount, ((SlowResources)(object)BrixRootCore.ResMgr).InUse, FrameStats.Textures, BrixRoot.Scene.EffectCount);
    }

    /// <summary>
    /// As a record it compares by value, so Reopen fails if any one of the four counts differs,
    /// whether it rose or fell.
    /// </summary>
    private readonly record struct Census(int Objects, int Assets, int TexturesAndTargets, int Effects);
}
