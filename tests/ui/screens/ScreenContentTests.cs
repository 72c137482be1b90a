/*
 * Runs the game's real templates through the screen manager and checks what has to hold for them
 * as a group: nothing left behind, the right sorting order, the right scaling. AddScreens searches
 * the content folder, lets IsScreen pick the templates that are screens, and registers them under
 * their file names. The tests then open them by those names, so a new screen template is covered
 * without a change here.
 */
using BrixGame;
using Builder;
using Stage;

namespace Tests.UI;

/// <summary>The templates of the game's own screens.</summary>
[Collection("stage")]
public sealed class ScreenContentTests : ScreenFixture
{
    private static readonly Dictionary<string, int> bands = new()
    {
        ["UI-HeadUIPanel"] = ScreenOrder.Heads,
        [FrameMgr.BLACK_BACKGROUND] = ScreenOrder.Backdrop,
        ["Animation-Cloud"] = ScreenOrder.Clouds,
        ["UI-Alert"] = ScreenOrder.Alerts,
        ["UI-Loading"] = ScreenOrder.Loading,
        ["UI-Reconnect"] = ScreenOrder.Connection,
        ["UI-Tips"] = ScreenOrder.Tips,
    };

    [Fact]
    public void Screens_open_and_close_again_and_again_without_a_trace()
    {
        var names = AddScreens();
        // The first round may create things that stay for good, so the counts are taken after it
        // and only growth over the next twenty rounds fails.
        Open(names);
        var (objects, handlers) = (SceneObject.LiveCount, TimerMod.Functions.Count);

        for (var i = 0; i < 20; i++)
            Open(names);

        Assert.Equal((objects, handlers), (SceneObject.LiveCount, TimerMod.Functions.Count));
        Assert.Equal(0, Resources.InUse);
    }

    [Fact]
    public void Every_screen_stands_in_its_band()
    {
        foreach (var name in AddScreens())
        {
            Screens.ShowFrame(name);
            // A screen missing from bands expects -1, which it gets only if its order is none of
            // the listed ones.
            var order = Screens.GetFrame(name)!.UIPanel!.SortingOrder;
            // The order of one of these is theirs alone: another screen there would hide them.
            Assert.Equal(bands.GetValueOrDefault(name, -1), bands.ContainsValue(order) ? order : -1);
        }
    }

    [Fact]
    public void Every_screen_keeps_its_whole_height_in_a_wide_window()
    {
        foreach (var name in AddScreens())
        {
            Screens.ShowFrame(name);
            var screen = Screens.GetFrame(name)!.SceneObject!;
            Assert.True(screen.Get<UIFitScaler>() is not null || screen.Get<CanvasScaler>() is null or { Match: 1 }, name);
        }
    }

    /// <summary>Whether a template's root has a canvas, maybe from the template that it is made of; one that overrides the order belongs to a panel inside of screens.</summary>
    private static bool IsScreen(string file)
    {
        var lines = File.ReadAllLines(file);
        // Two leading spaces mark a property of the root, as nested ones are indented further.
        if (Array.Find(lines, static line => line.StartsWith("  \"Canvas\":", StringComparison.Ordinal)) is { } canvas)
            return !canvas.Contains("OverrideSorting");

        // For a line such as "template": "Base", part 3 of the split at the quotes is Base. Single
        // throws if no file or several have that name.
        return Array.Find(lines, static line => line.StartsWith("  \"template\":", StringComparison.Ordinal)) is { } origin
            && IsScreen(Directory.EnumerateFiles(BuildOptions.FindContent(), origin.Split('"')[3] + ".template", SearchOption.AllDirectories).Single());
    }

    private void Open(string[] names)
    {
        foreach (var name in names)
        {
            Screens.ShowFrame(name, withBack: true);
            Frames(8);
            Screens.HideFrame(name);
            Frames(8);
        }

        // Hidden screens are still kept, so they are destroyed here before anything is counted.
        Screens.HideAllFramesEx([], destroy: true);
        Frames(10);
    }

    private string[] AddScreens()
    {
        var screens = new List<string>();
        foreach (var file in Directory.EnumerateFiles(BuildOptions.FindContent(), "*.template", SearchOption.AllDirectories))
        {
            if (Path.GetRelativePath(BuildOptions.FindContent(), file).Contains("builder") || !IsScreen(file))
                continue;

            AddContent(file);
            screens.Add(Path.GetFileNameWithoutExtension(file));
        }

        return [.. screens];
    }
}
