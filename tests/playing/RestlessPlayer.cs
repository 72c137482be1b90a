using System.Numerics;
using BrixGame;
using Stage;

namespace Tests.Playing;

/// <summary>
/// A player who never looks before he touches. He finds what can be touched on the screen itself, so he meets every new screen
/// without being told of it. His moves are lines of a play.
/// </summary>
internal sealed class RestlessPlayer
{
    /// <summary>Pixels between the places at which he looks for something to touch.</summary>
    private const int Raster = 16;

    private readonly Random dice;
    private readonly Func<IEnumerable<string>>[] moves;

    public RestlessPlayer(Random dice)
    {
        this.dice = dice;
        (int Weight, Func<IEnumerable<string>> Move)[] habits =
        [
            (50, () => [$"tap {OnWidget()}"]),
            (36, () => [$"tap {OnBuilding()}"]),
            (10, () => [$"tap {Anywhere()}"]),
            (12, () => [$"hold {OnBuilding()} {Seconds(1.2)}"]),
            (3, () => [$"hold {OnWidget()} {Seconds(1.2)}"]),
            (12, () => [$"carry {OnBuilding()} {Anywhere()} {Seconds(0.8)}"]),
            (28, () => [$"drag {OnWidget()} {OnBuilding()} {OnBuilding()} {OnBuilding()} {Seconds(1)}"]),
            (6, () => [$"drag {OnWidget()} {Anywhere()} {Seconds(0.8)}"]),
            (8, () => [$"drag {Anywhere()} {Homewards()} {Seconds(0.8)}"]),
            (4, () => [$"pinch 216,384 {dice.Next(60, 300)} {dice.Next(60, 300)} 0.3"]),
            (2, () => [$"wheel {Anywhere()} {dice.Next(-3, 4)}"]),
            (3, () => ["key Escape"]),
            (3, () => [$"press {OnWidget()}", $"move {OnBuilding()} 0.3", Interruption(), $"move {Anywhere()} 0.3", "release"]),
            (3, () => [$"press {OnBuilding()}", "wait 0.8", Interruption(), $"move {Anywhere()} 0.3", "release"]),
            (16, () => [$"wait {Seconds(1.5)}"]),
            (2, () => [$"skip {dice.Next(10, 200)}"]),
            (2, () => [$"village lag {dice.Next(1500)}"]),
            (1, () => ["village silence true", $"tap {OnBuilding()}", $"drag {OnWidget()} {OnBuilding()} 0.4", "skip 20", "village silence false"]),
            (1, () => ["village relogin"]),
            (1, () => ["ask"]),
            (1, () => [$"give {GameConst.ExpItemSn} {dice.Next(200)}"]),
            (1, () => ["prepare sam level=7", $"visit sam {Seconds(2)}"]),
            (2, () => [$"visit me {Seconds(2)}"]),
            (1, () => dice.Next(2) == 0 ? ["host switch", "wait 0.3"] : ["host logout", "wait 0.3"]),
        ];
        moves = [.. habits.SelectMany(static habit => Enumerable.Repeat(habit.Move, habit.Weight))];
    }

    /// <summary>He leaves the game alone on a good line until everything has come to rest, and then looks at it.</summary>
    public static string[] Rest() => ["village lag 0", "wait 4", "gone UI-Reconnect", "gone UI-Loading", "wait 8", "inspect"];

    public IEnumerable<string> NextMove() => Any(moves)();

    private static string Write(Vector2 place) => $"{(int)place.X},{(int)place.Y}";

    private T Any<T>(IReadOnlyList<T> choices) => choices[dice.Next(choices.Count)];

    private string Seconds(double most) => $"{0.05 + dice.NextDouble() * most:f2}";

    private string Interruption() => Any(["key Escape", "village relogin", "ask", "give 3 150", "pinch 216,384 100 200 0.2"]);

    private string Anywhere() => Write(new Vector2(dice.NextSingle(), dice.NextSingle()) * Screen.Size);

    /// <summary>Where a drag must end to bring the buildings back into the window.</summary>
    private string Homewards()
    {
        if (Building.buildDic.Values.FirstOrDefault(static building => building.DisplayObj)?.DisplayObj is not { } house || ScenePlace.OnScreen(house) is not { } place)
            return Anywhere();

        return Write(Vector2.Clamp(new Vector2(Screen.Size.X - place.X, place.Y), Vector2.One, Screen.Size - Vector2.One));
    }

    private string OnBuilding()
    {
        var seen = Building.buildDic.Values.Select(static building => building.DisplayObj ? ScenePlace.InWindow(building.DisplayObj!) : null).OfType<Vector2>().ToList();
        return seen.Count > 0 ? Write(Any(seen)) : Anywhere();
    }

    /// <summary>Each widget that a finger can reach is as likely as any other, however small it is.</summary>
    private string OnWidget()
    {
        var reached = new OrderedDictionary<Graphic, List<Vector2>>();
        for (var y = Raster / 2; y < Screen.Size.Y; y += Raster)
        {
            for (var x = Raster / 2; x < Screen.Size.X; x += Raster)
            {
                if (!Picking.Find(new Vector2(x, Screen.Size.Y - y), out var hit))
                    continue;

                reached.TryAdd(hit.Graphic, []);
                reached[hit.Graphic].Add(new Vector2(x, y));
            }
        }

        return reached.Count > 0 ? Write(Any(reached.GetAt(dice.Next(reached.Count)).Value)) : Anywhere();
    }
}
