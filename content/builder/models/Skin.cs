using System.Numerics;
using Stage;

namespace Builder.Models;

/// <summary>Joins the solids of a model to one mesh with normals, shaded colours and bone weights.</summary>
internal sealed class Skin(ModelSource source)
{
    /// <summary>Figures are not made for shadows at their corners: those of a whole wall lie in the dark under its roof.</summary>
    private const float LooseShade = 0.15f;

    /// <summary>What remains of a colour where no light from around arrives; warmer than the light itself.</summary>
    private static readonly Vector3 shade = new(0.62f, 0.48f, 0.5f);

    private readonly List<Vector3> points = [];
    private readonly List<Vector3> normals = [];
    private readonly List<Color> colors = [];
    private readonly List<BoneWeights> weights = [];
    private readonly List<float> shades = [];
    private readonly List<Vector2> uvs = [];
    private readonly List<Range> closedSolids = [];

    /// <summary>Whether the solids never move against each other, so that what one hides of another can be left out.</summary>
    public bool IsRigid { get; init; }

    /// <param name="file">The source's place, for messages.</param>
    public Mesh Build(string file)
    {
        AddAll();
        return points.Count > 0 ? Join(file) : throw new ContentException(file, 1, "there are no solids");
    }

    /// <summary>Adds a corner of a triangle that hangs on no bone.</summary>
    public void AddLoose(Vector3 point, Vector3 normal, Color color)
    {
        points.Add(point);
        normals.Add(normal);
        colors.Add(color);
        weights.Add(default);
        shades.Add(LooseShade);
        uvs.Add(default);
    }

    /// <summary>The corners of all triangles at rest, three by three, in their plain colours.</summary>
    public (List<Vector3> Points, List<Vector3> Normals, List<Color> Colors) Solids()
    {
        AddAll();
        return (points, normals, colors);
    }

    private void AddAll()
    {
        foreach (var solid in source.Solids)
        {
            Add(solid, solid.Surface, isMirrored: false);
            if (solid.IsDouble)
                Add(solid, solid.Surface, isMirrored: true);
        }
    }

    private void Add(SolidSource solid, Surface surface, bool isMirrored)
    {
        var low = surface.Points.Min(p => p.Y);
        var height = MathF.Max(1e-5f, surface.Points.Max(p => p.Y) - low);
        var place = Matrix4x4.CreateFromQuaternion(Rotations.FromEuler(solid.Euler));
        place.Translation = solid.Position;

        var placed = new Surface { EdgeDegrees = surface.EdgeDegrees };
        foreach (var point in surface.Points)
        {
            var width = 1 + (solid.Taper - 1) * (point.Y - low) / height;
            placed.Points.Add(Vector3.Transform(point * new Vector3(width, 1, width), place));
        }
        placed.Triangles.AddRange(surface.Triangles);
        if (isMirrored != solid.Bone.IsMirrored)
            placed = placed.Mirrored();

        var bone = solid.Bone.Place;
        var corners = placed.CornerNormals();
        var box = surface.Bounds;
        if (surface.IsClosed && solid.Bottom.A == 1 && solid.Top.A == 1)
            closedSolids.Add(points.Count..(points.Count + corners.Length));
        for (var i = 0; i < placed.Triangles.Count; i++)
        {
            var (a, b, c) = placed.Triangles[i];
            foreach (var (corner, point) in (ReadOnlySpan<(int, int)>)[(0, a), (1, b), (2, c)])
            {
                var at = Vector3.Transform(placed.Points[point], bone);
                points.Add(at);
                normals.Add(Vector3.TransformNormal(corners[i * 3 + corner], bone));
                colors.Add(Color.Lerp(solid.Bottom, solid.Top, (surface.Points[point].Y - low) / height));
                weights.Add(Weigh(solid, at, isMirrored));
                shades.Add(solid.Shade);
                uvs.Add(solid.IsMapped ? Map(surface.Points[point], surface.Facing(a, b, c), box) : default);
            }
        }
    }

    /// <summary>A point's place in a texture that lies once on each of the six sides of the box.</summary>
    private static Vector2 Map(Vector3 point, Vector3 facing, Bounds box)
    {
        var share = (point - box.Min) / Vector3.Max(box.Size, new Vector3(1e-5f));
        var along = Vector3.Abs(facing);
        if (along.Y >= along.X && along.Y >= along.Z)
            return new Vector2(share.X, share.Z);
        return new Vector2(along.X > along.Z ? share.Z : share.X, share.Y);
    }

    private BoneWeights Weigh(SolidSource solid, Vector3 point, bool isOtherSide)
    {
        var (first, second, share) = (solid.Bone, solid.Bone, 1f);
        foreach (var (name, width) in solid.Joints)
        {
            var next = (isOtherSide ? source.Bone(BoneSource.OtherSide(name)) : null) ?? source.Bone(name) ?? throw solid.Line.Problem($"there is no bone \"{name}\"");
            var joint = next.Place.Translation;
            var along = joint - first.Place.Translation;
            if (along == Vector3.Zero)
                throw solid.Line.Problem($"the bones \"{first.Name}\" and \"{name}\" stand at one place");
            var t = Math.Clamp(Vector3.Dot(point - joint, Vector3.Normalize(along)) / width + 0.5f, 0, 1);
            if (t == 0)
                break;
            (first, second, share) = (next, first, Smoothing.Step(t));
            if (t < 1)
                break;
        }
        return new BoneWeights((byte)source.Bones.IndexOf(first), (byte)source.Bones.IndexOf(second), 0, 0, share, 1 - share);
    }

    private Mesh Join(string file)
    {
        var known = new Dictionary<(Vector3, Vector3, Color, BoneWeights, Vector2), int>();
        var (vertices, directions, bones) = (new List<Vector3>(), new List<Vector3>(), new List<BoneWeights>());
        var places = new List<Vector2>();
        var buried = IsRigid ? BuriedTriangles.Find(points, closedSolids) : [];
        var seen = Enumerable.Range(0, points.Count).Where(i => !buried.Contains(i - i % 3)).ToArray();
        var indices = new int[seen.Length];
        foreach (var (place, i) in seen.Index())
        {
            var key = (Round(points[i], 4), Round(normals[i], 2), colors[i], weights[i], uvs[i]);
            if (!known.TryGetValue(key, out indices[place]))
            {
                indices[place] = known[key] = vertices.Count;
                vertices.Add(points[i]);
                directions.Add(normals[i]);
                bones.Add(weights[i]);
                places.Add(uvs[i]);
            }
        }
        if (vertices.Count > MeshFile.MaxVertices)
            throw new ContentException(file, 1, $"the model has {vertices.Count} corners, more than {MeshFile.MaxVertices}");

        // However the figure stands, its shadows are those of one that stands upright on the ground.
        var upright = Matrix4x4.Invert(source.Bone("stand")?.Place ?? Matrix4x4.Identity, out var inverse) ? inverse : Matrix4x4.Identity;
        var shadows = new SoftShadows(points.ConvertAll(p => Vector3.Transform(p, upright)));
        var darkness = new float[vertices.Count];
        Parallel.For(0, darkness.Length, i => darkness[i] = shadows.At(Vector3.Transform(vertices[i], upright), Vector3.TransformNormal(directions[i], upright)));
        var shaded = new Color32[vertices.Count];
        foreach (var (vertex, i) in indices.Zip(seen))
        {
            // What is buried in another solid shows only where the two meet: it must not draw dark streaks.
            var light = Vector3.Lerp(Vector3.One, shade, MathF.Min(darkness[vertex], 0.75f) * shades[i]);
            shaded[vertex] = (Color32)(colors[i] * new Color(light.X, light.Y, light.Z));
        }
        var mesh = new Mesh
        {
            Vertices = [.. vertices.Select(v => v * source.Size)],
            Normals = [.. directions],
            Colors = shaded,
            Weights = [.. bones],
            Indices = indices,
        };
        if (source.Solids.Exists(static solid => solid.IsMapped))
        {
            mesh.Uv = [.. places];
            // The second uv sees the whole figure from above, as a lightmap does.
            mesh.Uv2 = Array.ConvertAll(mesh.Vertices, vertex => Map(vertex, Vector3.UnitY, mesh.Bounds));
        }
        return mesh;
    }

    private static Vector3 Round(Vector3 value, int digits) => new(MathF.Round(value.X, digits), MathF.Round(value.Y, digits), MathF.Round(value.Z, digits));
}
