using System.Numerics;
using BrixGame;
using Stage;

namespace Tests.Playing;

/// <summary>
/// A player who touches everything at any moment. He finds what can be touched on the screen itself, and likes best what is new
/// to him. Now and then he sets out for a screen or a level. His moves are lines of a play.
/// </summary>
internal sealed class RestlessPlayer
{
    /// <summary>Moves for which he stays where chance has brought him, on a screen that he set out for, and in a level.</summary>
    private const int ShortStay = 6, Stay = 8, Outing = 25;

    /// <summary>How often he looks for the next thing on a way before he gives it up.</summary>
    private const int Tries = 8;

    private const string Fortune = "prepare me level=14 coins=20000 diamonds=300 repaired=all farm=BusyFarm 401=9 402=6";

    private static readonly string[] texts = ["Hello", "你好", "<b>[ff0000]", "7", "-1", "FPS 1", "Marigold", "A line that is a good deal longer than any field has room for"];
    private static readonly string[] levelKeys = ["Q", "E", "R", "F", "C", "Up", "Down", "Left", "Right", "W", "Space"];

    private readonly Whims whims;
    private readonly Habits onFarm, onScreen, inLevel, troubles;
    private readonly Deck<Way> ways;
    private readonly Deck<string> levels, orders;

    /// <summary>Moves until he longs for his farm.</summary>
    private int patience;

    /// <param name="roams">Whether he sets out for screens and levels; otherwise he goes only where a tap happens to lead him.</param>
    public RestlessPlayer(Random dice, Reach reach, bool roams)
    {
        whims = new Whims(dice);
        ways = new(whims, Way.All, way => reach.HasMet(way.Goal));
        levels = new(whims, Reach.Levels, reach.HasMet);
        orders = new(whims, [.. ConsoleLines.All], reach.HasSaid);
        troubles = Troubles();
        (onFarm, onScreen, inLevel) = (FarmHabits(roams), ScreenHabits(), LevelHabits());
    }

    private static bool IsInLevel => !SceneStaticData.MainCamera;

    private static bool IsAtHome => !IsInLevel && BrixGame.Events.MainUILogic.CheckIsInMyHome.SafeInvoke();

    private Glimpse Seen => whims.Seen;

    /// <summary>He leaves the game alone on a good line until everything has come to rest, and then looks at it.</summary>
    public static string[] Rest() => ["village lag 0", "wait 4", "gone UI-Reconnect", "gone UI-Loading", "wait 8", "inspect"];

    /// <summary>Each line must have been played before the next one is asked for: he looks at the screen in between.</summary>
    public IEnumerable<string> NextMove()
    {
        whims.Look();
        if (IsAtHome && !Seen.IsCovered && Seen.Buildings.Count > 2)
        {
            patience = whims.Number(0, ShortStay);
            return PlayerInfo.Instance.GetPlayerLevel() < 12 && whims.OneIn(4) ? GrowRich() : onFarm.Next();
        }

        if (patience-- <= 0)
            return HeadHome();
        if (Seen.IsCovered && !whims.OneIn(8))
            return onScreen.Next();
        return IsInLevel ? inLevel.Next() : onFarm.Next();
    }

    private Habits FarmHabits(bool roams) => new(
        whims,
        (30, () => TryOut($"tap {whims.OnBuilding()}")),
        (30, () => TryOut($"tap {whims.OnPlot()}")),
        (10, () => TryOut($"hold {whims.OnBuilding()} 0.8")),
        (14, () => TryOut($"tap {whims.OnWidget()}")),
        (10, () => TryOut($"tap {whims.OnWidget(static widget => widget.Name == "Build")}")),
        (8, () => TryOut($"tap {whims.Anywhere()}")),
        (8, () => [$"hold {whims.OnBuilding()} {whims.Seconds(1.2)}"]),
        (3, () => [$"hold {whims.OnWidget()} {whims.Seconds(1.2)}"]),
        (10, () => [$"carry {whims.OnBuilding()} {whims.Any([whims.NearMiddle(), whims.Anywhere()])} {whims.Seconds(0.8)}"]),
        (4, () => [$"drag {whims.OnWidget()} {whims.Anywhere()} {whims.Seconds(0.8)}"]),
        (10, LookAround),
        (4, () => Interrupted(whims.OnBuilding(), "wait 0.8")),
        (4, () => [$"skip {whims.Number(10, 200)}"]),
        (2, () => ["prepare sam level=7", $"visit sam {whims.Seconds(3)}"]),
        (1, () => ["as me CSGmClearAccount", "wait 2"]),
        (25, TendFields),
        (12, Build),
        (30, () => Follow(whims.Any(Way.Chores))),
        (roams ? 2 : 0, Order),
        (roams ? 90 : 0, SetOut),
        (roams ? 16 : 0, GoToLevel),
        (20, troubles.Next));

    private Habits ScreenHabits() => new(
        whims,
        (20, () => TryOut($"tap {whims.OnWidget(static widget => !Whims.IsWayOut(widget))}")),
        (6, () => TryOut($"tap {whims.OnWidget()}")),
        (3, TapTwice),
        (4, () => [$"drag {whims.OnWidget()} {whims.Anywhere()} {whims.Seconds(0.6)}"]),
        (2, () => [$"hold {whims.OnWidget()} {whims.Seconds(1.5)}"]),
        (1, () => Interrupted(whims.OnWidget(), "wait 0.2")),
        (2, () => [$"wait {whims.Seconds(3)}"]),
        (3, troubles.Next));

    private Habits LevelHabits() => new(
        whims,
        (40, Order),
        (12, () => [$"tap {whims.Anywhere()}", $"wait {whims.Seconds(1.5)}"]),
        (8, PushStick),
        (8, LookAround),
        (8, () => [$"key {whims.Any(levelKeys)} {whims.Seconds(1)}"]),
        (2, () => [$"rightdrag {whims.Anywhere()} {whims.Anywhere()} {whims.Seconds(0.6)}"]),
        (4, WorkPanel),
        (2, () => TryOut($"tap {whims.OnWidget(static widget => !Whims.IsWayOut(widget))}")),
        (1, GoToLevel),
        (3, troubles.Next));

    private Habits Troubles() => new(
        whims,
        (6, () => [$"village lag {whims.Number(0, 1500)}"]),
        (3, LoseLine),
        (2, () => ["key Escape"]),
        (1, () => ["village relogin"]),
        (1, () => ["ask"]),
        (1, () => ["focus off", $"wait {whims.Seconds(1)}", "focus on"]),
        (2, () => [$"give {whims.Any([GameConst.ExpItemSn, GameConst.CoinItemSn, GameConst.DiamondItemSn])} {whims.Number(0, 200)}"]),
        (3, () => ["prepare rex level=8 repaired=all 703=3", "forgive rex", $"as rex {NeighboursDeed()}"]),
        (1, () => [whims.Any(["host switch", "host logout"]), $"wait {whims.Seconds(1)}"]));

    private string NeighboursDeed() => whims.Any(
    [
        "CSChatMsg Channel=CC_WORLD Content=Hello",
        "CSMailChatSend HumanId=@me Content=Hello",
        "CSFriendRequest BeReqId=@me",
        "CSBuildSteal HumanID=@me BuildType=1 BuildId=0",
        "CSShipAttack HumanID=@me Type=3",
    ]);

    /// <summary>A new account has little to touch.</summary>
    private static string[] GrowRich() => [Fortune, "village relogin", "wait 3"];

    /// <summary>Does something, and then uses what has come up by it.</summary>
    private IEnumerable<string> TryOut(string first) => UseWhatIsNew().Prepend(first);

    /// <summary>Works the widgets that have come since he last looked.</summary>
    private IEnumerable<string> UseWhatIsNew()
    {
        var before = Seen;
        if (SceneObject.FindAll<InputField>().Any(static input => input.IsFocused))
        {
            yield return $"type {whims.Any(texts)}";
            yield return whims.Any(["key Enter", "key Backspace"]);
        }

        for (var left = whims.Number(1, 6); left > 0; left--)
        {
            yield return $"wait {whims.Seconds(0.9)}";
            whims.Look();
            if (Seen.Widgets.Keys.All(before.Widgets.ContainsKey))
                yield break;

            foreach (var line in Use(whims.OnWidget(widget => !before.Widgets.ContainsKey(widget))))
                yield return line;
        }
    }

    private string[] Use(string widget) => whims.Number(0, 10) switch
    {
        < 5 => [$"tap {widget}"],
        < 7 => [$"drag {widget} {whims.OnPlot()} {whims.OnPlot()} {whims.OnPlot()} {whims.Seconds(1)}"],
        < 9 => [$"drag {widget} {whims.OnBuilding()} {whims.NearMiddle()} {whims.Seconds(1)}"],
        _ => Interrupted(widget, $"move {whims.OnBuilding()} 0.3"),
    };

    /// <summary>Something comes between while his finger is down.</summary>
    private string[] Interrupted(string place, string meanwhile)
    {
        var interruption = whims.Any(["key Escape", "village relogin", "ask", "give 3 150", "pinch 216,384 100 200 0.2"]);
        return [$"press {place}", meanwhile, interruption, $"move {whims.Anywhere()} 0.3", "release"];
    }

    private string[] TapTwice()
    {
        var tap = $"tap {whims.OnWidget()}";
        return [tap, tap];
    }

    private string[] LookAround() => whims.Number(0, 5) switch
    {
        < 2 => [$"drag {whims.Anywhere()} {whims.Anywhere()} {whims.Seconds(0.8)}"],
        < 4 => [$"pinch 216,384 {whims.Number(60, 300)} {whims.Number(60, 300)} 0.3"],
        _ => [$"wheel {whims.Anywhere()} {whims.Number(-3, 4)}"],
    };

    /// <summary>He works on while nobody hears him: for a moment, or until the game has noticed.</summary>
    private IEnumerable<string> LoseLine()
    {
        var (off, on) = whims.Any([("village silence true", "village silence false"), ("servers off", "servers on")]);
        var place = Seen.IsCovered ? whims.OnWidget() : whims.Any([whims.OnPlot(), whims.OnBuilding()]);
        return TryOut($"tap {place}").Prepend(off).Concat([$"skip {(off == "servers off" ? 25 : whims.Number(0, 25))}", on, "wait 0.1"]);
    }

    /// <summary>Taps a plot, and draws the sickle or a seed over others.</summary>
    private IEnumerable<string> TendFields()
    {
        yield return $"tap {whims.OnPlot()}";
        yield return "wait 0.7";
        whims.Look();
        var tool = whims.OnWidget(static widget => widget.Path.Contains("UI-ZhongZhi"));
        yield return $"drag {tool} {whims.NearMiddle()} {whims.OnPlot()} {whims.OnPlot()} {whims.OnPlot()} {whims.Seconds(1)}";
    }

    /// <summary>Draws cards of the catalogue onto the farm, whether there is room or not.</summary>
    private IEnumerable<string> Build()
    {
        yield return $"tap {whims.OnWidget(static widget => widget.Name == "Build")}";
        for (var left = whims.Number(1, 4); left > 0; left--)
        {
            yield return "wait 0.5";
            whims.Look();
            yield return $"tap {whims.OnWidget(static widget => widget.Path.Contains("UI-Build/Sheet/Tabs"))}";
            whims.Look();
            yield return $"drag {whims.OnWidget(static widget => widget.Path.Contains("UI-Build/Sheet/Cards"))} {whims.NearMiddle()} {whims.Anywhere()} {whims.Seconds(1)}";
        }
    }

    private IEnumerable<string> SetOut()
    {
        patience = Stay;
        return Follow(ways.Draw()).Concat(UseWhatIsNew());
    }

    /// <summary>Where something stands in between, he gives the way up.</summary>
    private static IEnumerable<string> Follow(Way way)
    {
        foreach (var step in way.Lines)
        {
            if (PlayLine.Read(way.Goal, 0, step) is not { Command: "tap" or "hold" or "drag", Words: [var path, ..] })
            {
                yield return step;
                continue;
            }

            if (path.StartsWith("BuildingRoot", StringComparison.Ordinal) && ScenePlace.Find(path) is not null)
                yield return $"approach \"{path}\"";
            for (var tries = Tries; tries > 0 && !IsInSight(path); tries--)
                yield return "wait 0.3";
            if (!IsInSight(path))
                yield break;

            yield return step;
            yield return "wait 0.5";
        }

        static bool IsInSight(string path) => ScenePlace.Find(path) is { } thing && ScenePlace.InWindow(thing) is not null;
    }

    private string[] GoToLevel()
    {
        patience = Outing;
        var order = $"order level {levels.Draw()}";
        return whims.OneIn(5) ? [order, $"wait {whims.Seconds(2)}"] : [order, "wait 3"];
    }

    /// <summary>One word comes seldom alone.</summary>
    private IEnumerable<string> Order()
    {
        for (var left = whims.Number(1, 4); left > 0; left--)
        {
            yield return $"order {orders.Draw()}";
            yield return $"wait {whims.Seconds(0.8)}";
        }
    }

    private IEnumerable<string> PushStick()
    {
        if (ScenePlace.Find("UI-Glidepad/stick") is not { } stick || ScenePlace.InWindow(stick) is not { } place)
            return LookAround();

        var push = $"move {whims.Anywhere()} {whims.Seconds(1)}";
        return [$"press {Whims.Write(place)}", push, .. whims.OneIn(3) ? Order() : [], $"move {whims.Anywhere()} {whims.Seconds(1)}", "release"];
    }

    /// <summary>The yard's panel is drawn over all screens, and has a switch in its corner.</summary>
    private IEnumerable<string> WorkPanel()
    {
        yield return "tap 20,20";
        for (var left = whims.Number(1, 8); left > 0; left--)
        {
            List<Vector2> buttons = [.. (ScenePlace.Find("GUI")?.GetAllInChildren<Transform>() ?? []).Select(static part => ScenePlace.InWindow(part.SceneObject)).OfType<Vector2>()];
            if (buttons.Count > 0)
                yield return $"tap {Whims.Write(whims.Any(buttons))}";
        }
    }

    private string[] HeadHome()
    {
        if (Seen.Widgets.Keys.Any(Whims.IsWayOut) && (Seen.IsCovered || !IsInLevel || whims.OneIn(2)))
            return [$"tap {whims.OnWidget(Whims.IsWayOut)}", $"wait {whims.Seconds(1)}"];
        if (Seen.IsCovered)
            return [$"tap {whims.OnWidget()}", $"wait {whims.Seconds(1)}"];
        if (IsInLevel)
            return ["order effect off", "order farm", $"wait {whims.Seconds(4)}"];
        if (!IsAtHome)
            return ["visit me"];
        return Building.blockListSet.Find(static plot => plot.DisplayObj) is { } field ? [$"approach \"{field.DisplayObj!.Path}#1\""] : ["wait 1"];
    }
}
