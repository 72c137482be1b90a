/*
 * Throws seeded random requests at the screen manager and checks that its own account of the
 * visible screens agrees with the scene. Each step makes one request and then runs zero to two
 * frames, while assets arrive late and a screen's logic may make a further request from inside its
 * callbacks. Every 250 steps the test lets everything come to rest and compares the two. The logic
 * objects report through static members, since the test registers only their type and never holds
 * them itself.
 */
using BrixGame;
using Stage;

namespace Tests.UI;

[Collection("stage")]
public sealed class ScreenStressTests : ScreenFixture
{
    private static readonly string[] names = ["UI-Farm", "UI-Shop", "UI-Mail", "UI-Friends", "UI-Ship", "UI-Map", "UI-Tip", "UI-Plain"];

    /// <summary>
    /// The delegates set in the constructor read this field at each call, so the test can put in
    /// its own seed afterwards.
    /// </summary>
    private Random random = new(0);

    public ScreenStressTests()
    {
        // Integer division gives up to three screens the same order, and the remainder varies the
        // closing value: index 4 gets order 110 and closing 0.15.
        for (var i = 0; i < names.Length; i++)
            AddTemplate(names[i], order: 100 + i / 3 * 10, closing: i % 3 * 0.15f);
        // The last name gets no logic, so that a screen without any is tried too.
        foreach (var name in names[..^1])
            UILogicFact.RegUILogic(name, typeof(Diary));
        Resources.Delay = () => random.Next(11);
        // About one callback in 40 gets Step itself, which then calls the manager while it is
        // still busy showing or hiding.
        Diary.Restless = () => random.Next(40) == 0 ? Step : null;
        Diary.Faults.Clear();
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(4)]
    [InlineData(5)]
    [InlineData(6)]
    [InlineData(7)]
    [InlineData(8)]
    public void Screens_stay_in_order_whatever_is_asked_of_them(int seed)
    {
        random = new Random(seed);
        for (var i = 1; i <= 10_000; i++)
        {
            Step();
            Frames(random.Next(3));
            if (i % 250 == 0)
                CheckSettled(i);
        }

        // No callback may ask for a new screen from here on, or the root would not become empty.
        // The 40 frames outlast the longest loading delay, which is 10.
        Diary.Restless = static () => null;
        Screens.HideAllFramesEx([], destroy: true);
        Frames(40);
        Assert.Equal(["UICamera"], UnderRoot().Select(static child => child.Name));
        Assert.Equal(0, Resources.InUse);
        Assert.Empty(Diary.Shown);
        Assert.Empty(Problems);
    }

    private IEnumerable<SceneObject> UnderRoot()
    {
        var root = Screens.GetRoot()!.Transform;
        return Enumerable.Range(0, root.ChildCount).Select(i => root.Child(i).SceneObject);
    }

    private void Step()
    {
        var name = names[random.Next(names.Length)];
        var other = names[random.Next(names.Length)];
        switch (random.Next(100))
        {
            case < 50:
                // Half of the draws name no opener. The list holds pairs of name and parameter,
                // and its last name has no parameter to go with it.
                object?[] openers = [null, null, other, new List<object?> { other, 1, "UI-Tip", 2, "odd" }];
                Screens.ShowFrame(name, param: null, withBack: random.Next(2) == 0, openers[random.Next(openers.Length)]);
                break;
            case < 90:
                Screens.HideFrame(name, returnValue: 5, destroy: random.Next(4) == 0, clearOpenBy: random.Next(4) == 0);
                break;
            case < 93:
                Screens.HideAllFrames(destroy: random.Next(2) == 0);
                break;
            case < 95:
                Screens.HideAllFramesEx([other], destroy: random.Next(2) == 0);
                break;
            case < 98:
                Screens.DestoryAllHideFrames(destroy: random.Next(2) == 0);
                break;
            default:
                Screens.ShowUI = random.Next(3) > 0;
                break;
        }
    }

    /// <summary>Waits until all is loaded and no animation runs, and compares what is said with what is seen.</summary>
    private void CheckSettled(int step)
    {
        // Callbacks must stay quiet while things settle, or the 40 frames could end in the middle
        // of a new request. The old delegate is put back at the end.
        var restless = Diary.Restless;
        Diary.Restless = static () => null;
        Screens.ShowUI = true;
        Frames(40);

        Assert.Empty(Diary.Faults);
        string[] all = [.. names, FrameMgr.BLACK_BACKGROUND];
        var listed = all.Where(Screens.IsVisible).Order().ToArray();
        var seen = UnderRoot().Where(static screen => screen.Get<Canvas>() is not null && screen.ActiveInHierarchy && screen.Layer == LayerDef.UI).ToArray();
        Assert.True(listed.SequenceEqual(seen.Select(static screen => screen.Name).Order()),
            $"step {step}: listed are {string.Join(", ", listed)}, seen are {string.Join(", ", seen.Select(static screen => screen.Name))}");
        Assert.Equal(listed.Any(name => Screens.GetFrame(name)!.HasBlackBg), listed.Contains(FrameMgr.BLACK_BACKGROUND));
        // Screens may share an order in their templates, but on the stage each needs its own, or
        // it would be open which one lies on top.
        Assert.Equal(seen.Length, seen.Select(static screen => screen.Get<Canvas>()!.SortingOrder).Distinct().Count());
        // Screens without registered logic write no diary and are left out. Both sides are sorted
        // by name.
        Assert.Equal(listed.Where(name => UILogicFact.GetInfo(name) is not null), Diary.Shown.Order());
        Assert.All(seen, static screen => Assert.Equal(default, screen.Child("panel")!.Rect!.AnchoredPosition));

        // A finger in the middle meets the topmost screen, and nothing where there is none.
        Pointers.Pick(Screen.Size / 2, out var hit);
        // MaxBy gives null for an empty list, which then matches a pick that met no canvas.
        Assert.Equal(seen.MaxBy(static screen => screen.Get<Canvas>()!.SortingOrder), hit.Canvas?.SceneObject);
        Diary.Restless = restless;
    }

    /// <summary>Writes down when it is shown and hidden, and now and then does something rash at that moment.</summary>
    private sealed class Diary : UILogicBase
    {
        public static readonly HashSet<string> Shown = [];
        public static readonly List<string> Faults = [];

        public static Func<Action?> Restless = static () => null;

        public override void OnShow(object? param)
        {
            // The set is brought up to date before Restless runs, because the rash action may hide
            // this very screen and come back here through OnHide.
            if (!Shown.Add(Frame!.ResName))
                Faults.Add($"{Frame.ResName} was shown twice");
            Restless()?.Invoke();
        }

        public override void OnHide()
        {
            if (!Shown.Remove(Frame!.ResName))
                Faults.Add($"{Frame.ResName} was hidden twice");
            Restless()?.Invoke();
        }

        public override void Dispose()
        {
            if (Shown.Contains(Frame!.ResName))
                Faults.Add($"{Frame.ResName} was disposed while it was shown");
            base.Dispose();
        }
    }
}
