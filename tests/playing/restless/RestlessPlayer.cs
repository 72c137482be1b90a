using System.Numerics;
using System.Text.RegularExpressions;
using BrixGame;
using Stage;

namespace Tests.Playing;

/// <summary>
/// A player who touches everything at any moment. He finds what can be touched on the screen itself, and likes best what is new
/// to him, so he meets every screen without being told of it. His moves are lines of a play.
/// </summary>
internal sealed partial class RestlessPlayer
{
    /// <summary>Moves after which he longs for his farm.</summary>
    private const int LongestAbsence = 6;

    private readonly Random dice;
    private readonly Func<IEnumerable<string>>[] moves;

    /// <summary>How often he has touched each widget, by its path.</summary>
    private readonly Dictionary<string, int> touches = [];

    private Glimpse seen = new();
    private int absence;

    public RestlessPlayer(Random dice)
    {
        this.dice = dice;
        (int Weight, Func<IEnumerable<string>> Move)[] habits =
        [
            (30, () => TryOut($"tap {OnBuilding()}")),
            (30, () => TryOut($"tap {OnPlot()}")),
            (10, () => TryOut($"hold {OnBuilding()} 0.8")),
            (14, () => TryOut($"tap {OnWidget()}")),
            (20, () => TryOut($"tap {OnWidget([.. seen.Widgets.Keys.Where(static widget => widget.Name == "Build")])}")),
            (8, () => TryOut($"tap {Anywhere()}")),
            (8, () => [$"hold {OnBuilding()} {Seconds(1.2)}"]),
            (3, () => [$"hold {OnWidget()} {Seconds(1.2)}"]),
            (10, () => [$"carry {OnBuilding()} {Any([NearMiddle(), Anywhere()])} {Seconds(0.8)}"]),
            (4, () => [$"drag {OnWidget()} {Anywhere()} {Seconds(0.8)}"]),
            (4, () => [$"drag {Anywhere()} {Anywhere()} {Seconds(0.8)}"]),
            (4, () => [$"pinch 216,384 {dice.Next(60, 300)} {dice.Next(60, 300)} 0.3"]),
            (2, () => [$"wheel {Anywhere()} {dice.Next(-3, 4)}"]),
            (2, () => ["key Escape"]),
            (4, () => [$"press {OnBuilding()}", "wait 0.8", Interruption(), $"move {Anywhere()} 0.3", "release"]),
            (4, () => [$"skip {dice.Next(10, 200)}"]),
            (6, () => [$"village lag {dice.Next(1500)}"]),
            (3, LoseLine),
            (1, () => ["village relogin"]),
            (1, () => ["ask"]),
            (2, () => [$"give {Any([GameConst.ExpItemSn, GameConst.CoinItemSn, GameConst.DiamondItemSn])} {dice.Next(200)}"]),
            (2, () => ["prepare sam level=7", $"visit sam {Seconds(3)}"]),
            (1, () => [Any(["host switch", "host logout"]), $"wait {Seconds(1)}"]),
        ];
        moves = [.. habits.SelectMany(static habit => Enumerable.Repeat(habit.Move, habit.Weight))];
    }

    private static bool IsAtHome => BrixGame.Events.MainUILogic.CheckIsInMyHome.SafeInvoke();

    /// <summary>He leaves the game alone on a good line until everything has come to rest, and then looks at it.</summary>
    public static string[] Rest() => ["village lag 0", "wait 4", "gone UI-Reconnect", "gone UI-Loading", "wait 8", "inspect"];

    /// <summary>Each line must have been played before the next one is asked for: he looks at the screen in between.</summary>
    public IEnumerable<string> NextMove()
    {
        seen = new Glimpse();
        absence = IsAtHome && !seen.IsCovered && seen.Buildings.Count > 2 ? 0 : absence + 1;
        if (absence > dice.Next(LongestAbsence))
            return HeadHome();
        return seen.IsCovered && dice.Next(4) > 0 ? TryOut($"tap {OnWidget()}") : Any(moves)();
    }

    private static string Write(Vector2 place) => $"{(int)place.X},{(int)place.Y}";

    [GeneratedRegex("close|back|home|quxiao|leave", RegexOptions.IgnoreCase)]
    private static partial Regex WayOut();

    /// <summary>Does something, and then uses what has come up by it.</summary>
    private IEnumerable<string> TryOut(string first)
    {
        var before = seen;
        yield return first;
        for (var left = dice.Next(1, 6); left > 0; left--)
        {
            yield return $"wait {Seconds(0.9)}";
            seen = new Glimpse();
            if (seen.Widgets.Keys.Except(before.Widgets.Keys).ToList() is not { Count: > 0 } fresh)
                yield break;

            var widget = OnWidget(fresh);
            string[] use = dice.Next(10) switch
            {
                < 5 => [$"tap {widget}"],
                < 7 => [$"drag {widget} {OnPlot()} {OnPlot()} {OnPlot()} {Seconds(1)}"],
                < 9 => [$"drag {widget} {OnBuilding()} {NearMiddle()} {Seconds(1)}"],
                _ => [$"press {widget}", $"move {OnBuilding()} 0.3", Interruption(), $"move {Anywhere()} 0.3", "release"],
            };
            foreach (var line in use)
                yield return line;
        }
    }

    /// <summary>He works on while nobody hears him: for a moment, or until the game has noticed.</summary>
    private IEnumerable<string> LoseLine()
    {
        var (off, on) = Any([("village silence true", "village silence false"), ("servers off", "servers on")]);
        return TryOut($"tap {Any([OnPlot(), OnBuilding()])}").Prepend(off).Concat([$"skip {(off == "servers off" ? 20 : dice.Next(25))}", on, "wait 0.1"]);
    }

    private IEnumerable<string> HeadHome()
    {
        var exits = seen.Widgets.Keys.Where(static widget => WayOut().IsMatch(widget.Name)).ToList();
        if (exits.Count > 0 || seen.IsCovered)
            return [$"tap {OnWidget(exits.Count > 0 ? exits : null)}", $"wait {Seconds(1)}"];
        if (!IsAtHome)
            return ["visit me"];
        if (Building.blockListSet.Find(static plot => plot.DisplayObj) is not { } field || ScenePlace.OnScreen(field.DisplayObj!) is not { } place)
            return ["wait 1"];

        var end = Vector2.Clamp(new Vector2(Screen.Size.X - place.X, place.Y), Vector2.One, Screen.Size - Vector2.One);
        return [$"drag {Write(Screen.Size / 2)} {Write(end)} 0.8"];
    }

    private T Any<T>(IReadOnlyList<T> choices) => choices[dice.Next(choices.Count)];

    private string Seconds(double most) => $"{0.05 + dice.NextDouble() * most:f2}";

    private string Interruption() => Any(["key Escape", "village relogin", "ask", "give 3 150", "pinch 216,384 100 200 0.2"]);

    private string Anywhere() => Write(new Vector2(dice.NextSingle(), dice.NextSingle()) * Screen.Size);

    private string NearMiddle() => Write(new Vector2(0.2f + 0.6f * dice.NextSingle(), 0.3f + 0.5f * dice.NextSingle()) * Screen.Size);

    private string OnBuilding() => OnAny(seen.Buildings.FindAll(static one => one.Building is not Block));

    private string OnPlot() => OnAny(seen.Buildings.FindAll(static one => one.Building is Block));

    private string OnAny(List<(Building Building, Vector2 Place)> buildings) => buildings.Count > 0 ? Write(Any(buildings).Place) : Anywhere();

    /// <summary>Of two widgets that he picks by chance, he takes the one that he knows less.</summary>
    private string OnWidget(IReadOnlyList<SceneObject>? choices = null)
    {
        choices ??= seen.Widgets.Keys;
        if (choices.Count == 0)
            return Anywhere();

        var widget = new[] { Any(choices), Any(choices) }.MinBy(one => touches.GetValueOrDefault(one.Path))!;
        touches[widget.Path] = touches.GetValueOrDefault(widget.Path) + 1;
        return Write(Any(seen.Widgets[widget]));
    }
}
