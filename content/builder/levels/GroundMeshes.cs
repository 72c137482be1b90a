using System.Numerics;
using Stage;

namespace Builder.Levels;

/// <summary>Makes the meshes that belong to one chunk, around its anchor: ground, water and what is sown.</summary>
internal sealed class GroundMeshes(LandSource land, Relief relief, int chunk)
{
    /// <summary>Beyond the outermost chunks the ground goes on in ever longer steps, so many rims wide.</summary>
    private static readonly float[] rimSteps = [0.1f, 0.2f, 0.35f, 0.5f, 0.75f, 1, 1.5f, 3, 8];

    private readonly List<Vector3> points = [], normals = [];
    private readonly List<Vector2> uvs = [], shares = [];
    private readonly List<Color32> colors = [];
    private readonly List<int> indices = [];

    /// <summary>Its colour is the grass's; its alpha tells where earth shows: one half at the edge, and half more for each unit inside.</summary>
    public Mesh Ground()
    {
        var (corner, column, row) = (land.CornerOf(chunk), chunk % land.Columns, chunk / land.Columns);
        var xs = Lines(corner.X, land.ChunkSize.X, column == 0, column == land.Columns - 1);
        var zs = Lines(corner.Y, land.ChunkSize.Y, row == 0, row == land.Rows - 1);
        AddSheet(xs, zs, place => Add(relief.PointAt(place), relief.NormalAt(place), relief.GrassAt(place) with { A = 0.5f + relief.BarenessAt(place) / 2 }, place));
        return Finish();
    }

    /// <summary>Its alpha is how far the shore is: none at it, all from three units on.</summary>
    public Mesh Water(Area pond)
    {
        var (corner, size) = (pond.Min - Vector2.One, pond.Max - pond.Min + new Vector2(2));
        var level = relief.WaterLevelOf(pond);
        AddSheet(
            Lines(corner.X, size.X, false, false),
            Lines(corner.Y, size.Y, false, false),
            place => Add(new Vector3(place.X, level, place.Y), Vector3.UnitY, Color.White with { A = 0.1f + pond.DepthAt(place) * 0.3f }, place),
            isWanted: place => pond.DepthAt(place) > -2 * land.Step);
        return Finish();
    }

    /// <summary>Plants are lit as the ground at their root is. Their uv is the height above it, and the way to it.</summary>
    /// <remarks>That way is 1024 times its x plus its z: with steps of 1/256 and less than 2 in each, both can be told apart again.</remarks>
    public Mesh Sown(IEnumerable<(Thing Thing, Mesh Mesh)> plants)
    {
        foreach (var (thing, mesh) in plants)
        {
            var (first, toWorld, normal) = (points.Count, thing.ToWorld, relief.NormalAt(thing.Place));
            var root = Rough(toWorld.Translation - land.AnchorOf(chunk));
            foreach (var (vertex, color) in mesh.Vertices.Zip(mesh.Colors))
            {
                Add(Vector3.Transform(vertex, toWorld), normal, color, thing.Place);
                var way = root - points[^1];
                uvs.Add(new Vector2(-way.Y, 1024 * way.X + way.Z));
            }
            indices.AddRange(mesh.Indices.Select(index => first + index));
        }
        return Finish();
    }

    /// <summary>Numbers with few digits pack well.</summary>
    private static Vector3 Rough(Vector3 value) => Vector3.Round(value * 256) / 256;

    private List<float> Lines(float start, float length, bool isFirst, bool isLast)
    {
        var count = (int)MathF.Ceiling(length / land.Step);
        var beyond = land.Rim > 0 ? rimSteps : [];
        return
        [
            .. isFirst ? beyond.Reverse().Select(step => start - step * land.Rim) : [],
            .. Enumerable.Range(0, count + 1).Select(i => start + length * i / count),
            .. isLast ? beyond.Select(step => start + length + step * land.Rim) : [],
        ];
    }

    private void AddSheet(List<float> xs, List<float> zs, Action<Vector2> addVertex, Func<Vector2, bool>? isWanted = null)
    {
        for (var row = 0; row < zs.Count; row++)
            for (var column = 0; column < xs.Count; column++)
            {
                var (place, here, behind) = (new Vector2(xs[column], zs[row]), points.Count, points.Count + xs.Count);
                if (row < zs.Count - 1 && column < xs.Count - 1 && isWanted?.Invoke(place) != false)
                    indices.AddRange(here, behind, behind + 1, here, behind + 1, here + 1);
                addVertex(place);
            }
    }

    private void Add(Vector3 point, Vector3 normal, Color color, Vector2 litAt)
    {
        points.Add(Rough(point - land.AnchorOf(chunk)));
        normals.Add(normal);
        colors.Add((Color32)color);
        shares.Add(land.ShareOf(chunk, litAt));
    }

    private Mesh Finish() => new() { Vertices = [.. points], Normals = [.. normals], Colors = [.. colors], Uv = [.. uvs], Uv2 = [.. shares], Indices = [.. indices] };
}
