using System.Numerics;
using Stage;

namespace Builder.Levels;

/// <summary>Finds the places of all things on a land: always the same ones for the same lines.</summary>
internal sealed class Gardener(LandSource land, Relief relief)
{
    private const int TriesEach = 12;

    /// <summary>How far flowers keep from the middle of a stone or a trunk.</summary>
    private const float SownApart = 0.7f;

    private readonly List<Thing> things = [];
    private readonly List<Thing> standing = [];

    public List<Thing> PlantAll()
    {
        // What has a place of its own comes first: the rest keeps clear of it.
        foreach (var planting in land.Plantings.OrderBy(static p => p.Kind is "scatter" or "sow"))
            Plant(planting, new Random(planting.Line.Rest.Aggregate(0, static (seed, letter) => seed * 31 + letter)));
        return things;
    }

    private void Plant(Planting planting, Random chance)
    {
        var places = planting.Kind switch
        {
            "put" => planting.Points.Select(static place => (Place: place, Turn: (float?)null)),
            "row" => AlongRow(planting),
            _ => Scattered(planting, chance).Take(planting.Count).Select(static place => (Place: place, Turn: (float?)null)),
        };
        foreach (var (place, along) in places)
        {
            var turn = along + (planting.Turn ?? 0) ?? planting.Turn ?? chance.Next(360);
            var thing = new Thing(planting, relief.PointAt(place), turn, float.Lerp(planting.MinScale, planting.MaxScale, chance.NextSingle()));
            things.Add(thing);
            if (!planting.IsSown)
                standing.Add(thing);
        }
    }

    /// <summary>Even steps along each stretch of a line, with the turn that lays a thing's x along it.</summary>
    private static IEnumerable<(Vector2 Place, float? Turn)> AlongRow(Planting row)
    {
        foreach (var (from, to) in row.Points.Zip(row.Points.Skip(1)))
        {
            var count = (int)MathF.Ceiling(Vector2.Distance(from, to) / row.Apart - 0.01f);
            for (var i = 0; i < count; i++)
                yield return (Vector2.Lerp(from, to, (i + 0.5f) / count), float.RadiansToDegrees(MathF.Atan2(from.Y - to.Y, to.X - from.X)));
        }
    }

    private IEnumerable<Vector2> Scattered(Planting planting, Random chance)
    {
        var area = planting.Points is [var min, var max] ? Area.Box(min, max) : new Area(planting.Points);
        var drift = chance.NextSingle() * 100;
        for (var tries = 0; tries < planting.Count * TriesEach; tries++)
        {
            var place = area.Min + (area.Max - area.Min) * new Vector2(chance.NextSingle(), chance.NextSingle());
            if (planting.InDrifts && Noise.At(place.X / 3.1f + drift, place.Y / 3.1f) < 0.62f + 0.1f * chance.NextSingle())
                continue;
            if (area.DepthAt(place) >= 0 && HasRoom(planting, place))
                yield return place;
        }
    }

    private bool HasRoom(Planting planting, Vector2 place)
    {
        var (fromEarth, fromThings) = planting.IsSown ? (0.05f, SownApart) : (planting.Apart / 2, planting.Apart);
        return relief.BarenessAt(place) < -fromEarth
            && !land.Blocks.Exists(block => block.DepthAt(place) > -fromEarth)
            && !standing.Exists(other => Vector2.Distance(other.Place, place) < fromThings);
    }
}
