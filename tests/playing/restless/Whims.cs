using System.Numerics;
using System.Text.RegularExpressions;
using BrixGame;
using Stage;

namespace Tests.Playing;

/// <summary>The restless player's choices: what he sees, and where his finger comes down. Places are words of a play.</summary>
internal sealed partial class Whims(Random dice)
{
    /// <summary>How often he has touched each widget, by its path.</summary>
    private readonly Dictionary<string, int> touches = [];

    public Glimpse Seen { get; private set; } = new();

    public static string Write(Vector2 place) => $"{(int)place.X},{(int)place.Y}";

    public static bool IsWayOut(SceneObject widget) => WayOut().IsMatch(widget.Name);

    public void Look() => Seen = new Glimpse();

    public int Number(int from, int below) => dice.Next(from, below);

    public bool OneIn(int times) => dice.Next(times) == 0;

    public T Any<T>(IReadOnlyList<T> choices) => choices[dice.Next(choices.Count)];

    public string Seconds(double most) => $"{0.05 + dice.NextDouble() * most:f2}";

    public string Anywhere() => Write(new Vector2(dice.NextSingle(), dice.NextSingle()) * Screen.Size);

    public string NearMiddle() => Write(new Vector2(0.2f + 0.6f * dice.NextSingle(), 0.3f + 0.5f * dice.NextSingle()) * Screen.Size);

    public string OnBuilding() => OnAny(Seen.Buildings.FindAll(static one => one.Building is not Block));

    public string OnPlot() => OnAny(Seen.Buildings.FindAll(static one => one.Building is Block));

    public string OnWidget() => OnWidget(static _ => true);

    /// <summary>Of two such widgets that he picks by chance, he takes the one that he knows less.</summary>
    public string OnWidget(Func<SceneObject, bool> isMeant)
    {
        if (Seen.Widgets.Keys.Where(isMeant).ToList() is not { Count: > 0 } choices)
            return Anywhere();

        var widget = new[] { Any(choices), Any(choices) }.MinBy(one => touches.GetValueOrDefault(one.Path))!;
        touches[widget.Path] = touches.GetValueOrDefault(widget.Path) + 1;
        return Write(Any(Seen.Widgets[widget]));
    }

    [GeneratedRegex("close(?!guide)|exit|back(?!ground)|home|quxiao|leave|return", RegexOptions.IgnoreCase)]
    private static partial Regex WayOut();

    private string OnAny(List<(Building Building, Vector2 Place)> buildings) => buildings.Count > 0 ? Write(Any(buildings).Place) : Anywhere();
}
