using System.Numerics;
using BrixGame;
using Stage;

namespace Tests.Playing;

/// <summary>What a finger could reach at one moment. Places are window pixels from the upper left.</summary>
internal sealed class Glimpse
{
    /// <summary>Pixels between the places that are tried.</summary>
    private const int Raster = 16;

    public Glimpse()
    {
        for (var y = Raster / 2; y < Screen.Size.Y; y += Raster)
        {
            for (var x = Raster / 2; x < Screen.Size.X; x += Raster)
            {
                if (Sight.WidgetAt(new Vector2(x, y)) is not { } widget)
                    continue;

                Widgets.TryAdd(widget, []);
                Widgets[widget].Add(new Vector2(x, y));
            }
        }

        foreach (var building in Building.buildDic.Values.Where(static building => building.DisplayObj))
        {
            if (ScenePlace.InWindow(building.DisplayObj!) is { } place && Sight.WidgetAt(place) is null)
                Buildings.Add((building, place));
        }
    }

    /// <summary>The widgets that take touches, with places on them.</summary>
    public OrderedDictionary<SceneObject, List<Vector2>> Widgets { get; } = [];

    /// <summary>The buildings that no widget covers.</summary>
    public List<(Building Building, Vector2 Place)> Buildings { get; } = [];

    /// <summary>Whether a screen lies over the middle of the farm; a bubble is none.</summary>
    public bool IsCovered { get; } = Sight.WidgetAt(Screen.Size / 2) is { } middle && !middle.Path.Contains("UI-HeadUIPanel");
}
