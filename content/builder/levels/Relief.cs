using System.Numerics;
using Stage;

namespace Builder.Levels;

/// <summary>How high a land's ground lies at every place, and what covers it.</summary>
internal sealed class Relief(LandSource land)
{
    /// <summary>How far the water stands below the meadow, and how wide the bank is on both sides of a pond's outline.</summary>
    private const float Freeboard = 0.22f, Bank = 1.2f;

    private const float Beach = 0.55f;

    private static readonly Color shady = new(0.47f, 0.72f, 0.29f), sunny = new(0.67f, 0.83f, 0.35f);

    public bool IsFlat => land.Hills.Count == 0 && land.Ponds.Count == 0;

    public float HeightAt(Vector2 place)
    {
        var height = DryHeightAt(place);
        foreach (var (area, depth) in land.Ponds)
        {
            var inside = area.DepthAt(place);
            // The bank falls evenly through the waterline, which is the outline itself.
            height -= inside < 0 ? Freeboard * MathF.Pow(MathF.Max(0, 1 + inside / Bank), 2) : Freeboard + depth * (1 - MathF.Pow(MathF.Max(0, 1 - inside / (2 * Bank)), 2));
        }
        return height;
    }

    public Vector3 PointAt(Vector2 place) => new(place.X, HeightAt(place), place.Y);

    public Vector3 NormalAt(Vector2 place)
    {
        const float step = 0.25f;
        var (alongX, alongZ) = (Vector2.UnitX * step, Vector2.UnitY * step);
        return Vector3.Normalize(new Vector3(HeightAt(place - alongX) - HeightAt(place + alongX), 2 * step, HeightAt(place - alongZ) - HeightAt(place + alongZ)));
    }

    public float WaterLevelOf(Area pond) => DryHeightAt((pond.Min + pond.Max) / 2) - Freeboard;

    /// <summary>How far a place lies within bare earth, ponds included; below 0 on grass.</summary>
    public float BarenessAt(Vector2 place)
    {
        var bareness = float.NegativeInfinity;
        foreach (var area in land.Bare)
            bareness = MathF.Max(bareness, area.DepthAt(place));
        foreach (var (area, _) in land.Ponds)
            bareness = MathF.Max(bareness, area.DepthAt(place) + Beach);
        return bareness + (Noise.At(place.X * 0.7f, place.Y * 0.7f) - 0.5f) * 0.45f;
    }

    /// <summary>The colour of the grass: in soft patches, and sunnier on the hills.</summary>
    public Color GrassAt(Vector2 place)
    {
        var patches = Noise.At(place.X / 7.3f, place.Y / 5.1f) * 0.7f + Noise.At(place.X / 2.3f + 9, place.Y / 1.9f) * 0.3f;
        return Color.Lerp(shady, sunny, Smoothing.Step((patches - 0.5f) * 1.7f + 0.52f + (DryHeightAt(place) - land.Height) * 0.09f));
    }

    private float DryHeightAt(Vector2 place)
    {
        var height = land.Height;
        foreach (var hill in land.Hills)
            height += hill.HeightAt(place);
        return height;
    }
}
