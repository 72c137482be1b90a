/*
 * Reads the land, works out its relief and places its things, then fills Files and Templates from
 * them. Without a tile size the chunks share one land template, with a second one for walking;
 * with it each chunk becomes a template with a grid file. Both ways run through Details and
 * ContentOf, which put mesh names into nodes and add to Files the calls that make those meshes.
 * These calls read the land, relief and things later, so none of the three may change once the
 * constructor is done.
 */
using System.Numerics;
using System.Text;
using System.Text.Json.Nodes;
using BrixEngine;
using BrixEngine.Implement;
using Builder.Models;
using Stage;

namespace Builder.Levels;

/// <summary>Turns a ".land" file into meshes, a lightmap, path data, and the templates that scenes show them with.</summary>
/// <remarks>What there will be is known at once; the files themselves are made when they are asked for.</remarks>
internal sealed class LandCompiler
{
    /// <summary>On hills no triangle of the navigation mesh is larger.</summary>
    private const float HillSpan = 3;

    /// <summary>The group whose things are hidden when unseen, and turn transparent when in the way.</summary>
    private const string Occluders = "LODROOTS";

    private readonly LandSource land;
    private readonly Relief relief;
    private readonly MeshCompiler meshes;
    private readonly List<Thing> things;

    public LandCompiler(SourceFile file, MeshCompiler meshes)
    {
        this.meshes = meshes;
        land = LandReader.Read(Encoding.UTF8.GetString(file.Bytes), file.Place);
        relief = new Relief(land);
        // Planting asks the relief for heights and bare earth, so the relief must exist first.
        // Meshes, shadows and obstacles all pick from this one list and so agree on where things
        // stand.
        things = new Gardener(land, relief).PlantAll();
        // Going through the meshes here also makes SourceOf throw for one that does not exist,
        // before any name gets into Files.
        Key = Hashing.Of([file.Place, file.Hash, .. land.Plantings.Select(SourceOf).Distinct().Select(meshes.KeyOf)]);

        if (land.HasLightmap)
            Files.Add(($"{land.Name}-light.png", () => new LightmapPainter(land, relief).Paint([.. WithMeshes(things.Where(static t => !t.Planting.IsSown))])));
        if (land.NavMeshScene is { } scene)
            Files.Add(($"navmesh_{scene}.bytes", MakeNavMesh));
        if (land.TileCellSize is null)
            AddWhole();
        else
            AddTiles();
        // A group gathers its things from all chunks at their world positions. ContentOf leaves
        // them out of the chunks, or they would be shown twice.
        foreach (var group in things.Where(static t => t.Planting.Group is not null).GroupBy(static t => t.Planting.Group!))
            AddTemplate($"{land.Name}-{group.Key}", Node(group.Key, Members(group)));
    }

    /// <summary>Changes with all that the files are made of.</summary>
    public string Key { get; }

    public List<(string Name, Func<byte[]> Make)> Files { get; } = [];

    public List<(string Name, string Json)> Templates { get; } = [];

    private IEnumerable<int> Chunks => Enumerable.Range(0, land.ChunkCount);

    private Vector3 Origin => new(land.Origin.X, 0, land.Origin.Y);

    /// <summary>Whether the land is the fixed ground of a scene, not something that comes later.</summary>
    private bool IsStatic => land.NavMeshScene is not null;

    private void AddWhole()
    {
        // The root stands at the origin, so chunks are placed relative to it: with the origin at
        // (-20, -10) and two columns of chunks 20 wide, chunk 1 has its corner at x = 0 and gets x
        // = 20 here.
        AddTemplate($"{land.Name}-land", At(Origin, Node(land.Name, Chunks.Select(chunk => At(land.AnchorOf(chunk) - Origin, Node($"Chunk {chunk}", Details(chunk)))))));
        AddTemplate($"{land.Name}-walk", Node("walk", Chunks.Select(chunk => At(land.AnchorOf(chunk), WalkSurface(chunk)))));
    }

    private void AddTiles()
    {
        foreach (var chunk in Chunks)
        {
            AddTemplate($"{land.Name}-{chunk}", Node($"{land.Name}-{chunk}", [.. Details(chunk), WalkSurface(chunk)]));
            // The grid gets the obstacles of the whole land, so a thing that reaches in from the
            // next tile is handed over too.
            Files.Add(($"{land.Name}-{chunk}-grid.bytes", () => TileGrid.Write(land, relief, chunk, Obstacles())));
        }
    }

    /// <summary>The chunk's object for each level of detail. A streamed one stays empty, and its cell becomes a template.</summary>
    private IEnumerable<JsonObject> Details(int chunk)
    {
        foreach (var lod in Enum.GetValues<ELod>())
        {
            var isStreamed = land.StreamedLods.Contains((int)lod);
            var content = ContentOf(chunk, lod, IsStatic && !isStreamed);
            // A node can have only one parent, so the content goes either into the cell or into
            // the level's own object. Without content there is no cell template.
            if (isStreamed && content.Count > 0)
            {
                var cell = Node($"{land.Name}_Chunk_{chunk}_{lod}", content);
                cell[nameof(BigTerrainXSetting)] = new JsonObject { [nameof(BigTerrainXSetting.selfPos)] = Numbers(land.AnchorOf(chunk)) };
                AddTemplate((string)cell["name"]!, cell);
            }
            yield return Node($"{lod}", isStreamed ? [] : content);
        }
    }

    private List<JsonObject> ContentOf(int chunk, ELod lod, bool isStatic)
    {
        var content = new List<JsonObject>();
        if (lod == ELod.LOD_0)
        {
            AddSurface("ground", "ground", made => made.Ground());
            // A pond is made once, by the chunk that holds the middle of its bounds, even if it
            // reaches into others. Its number counts through the whole land.
            foreach (var (number, (pond, _)) in land.Ponds.Index().Where(p => land.ChunkAt((p.Item.Area.Min + p.Item.Area.Max) / 2) == chunk))
                AddSurface($"pond{number}", "water", made => made.Water(pond));
        }
        var own = things.Where(t => t.Planting.Group is null && t.Planting.Lod == (int)lod && land.ChunkAt(t.Place) == chunk).ToLookup(static t => t.Planting.IsSown);
        if (own.Contains(true))
            AddSurface($"plants{(int)lod}", "plants", made => made.Sown(WithMeshes(own[true])));
        content.AddRange(own[false].Select(thing => Show(thing, land.AnchorOf(chunk))));
        if (isStatic)
            content.ForEach(static node => node["static"] = true);
        return content;

        void AddSurface(string name, string material, Func<GroundMeshes, Mesh> make)
        {
            // GroundMeshes gathers vertices in lists of its own, so each mesh needs a new one; a
            // shared one would carry the ground's vertices into the pond.
            Files.Add((MeshName(chunk, name), () => MeshFile.Write(make(new GroundMeshes(land, relief, chunk)))));
            var node = Shown(name, MeshName(chunk, name), material);
            if (land.HasLightmap)
                Light(node, chunk, isStatic);
            content.Add(node);
        }
    }

    private void Light(JsonObject node, int chunk, bool isStatic)
    {
        var place = LightmapPainter.ScaleOffsetOf(land, chunk);
        var numbers = new JsonArray(place.X, place.Y, place.Z, place.W);
        // A static node points its renderer at lightmap 0; other nodes carry only the scale and
        // offset, in a setting of their own.
        if (isStatic)
            (node[nameof(MeshRenderer)]![nameof(Renderer.LightmapIndex)], node[nameof(MeshRenderer)]![nameof(Renderer.LightmapScaleOffset)]) = (0, numbers);
        else
            node[nameof(MeshLightmapSetting)] = new JsonObject { [nameof(MeshLightmapSetting.lightmapScaleOffset)] = numbers };
    }

    /// <summary>
    /// Collides with the ground mesh that ContentOf adds to Files for level 0, so the part name
    /// must stay the same in both.
    /// </summary>
    private JsonObject WalkSurface(int chunk) => Shape("surface", LayerDef.Walk_Surface, MeshName(chunk, "ground"));

    private byte[] MakeNavMesh()
    {
        var ponds = land.Ponds.Select(static pond => (pond.Area, (int)SamplePolyFlags.SAMPLE_POLYFLAGS_SWIM));
        // Ponds come last because later areas lie over earlier ones: where a pond crosses a walk,
        // its swim flag counts. On flat land triangles may be of any size.
        var mesh = new NavMeshCutter(relief.HeightAt).Cut([.. land.Walks, .. ponds], Obstacles(), land.WalkerRadius, relief.IsFlat ? float.PositiveInfinity : HillSpan);
        var bytes = NavMeshFile.Write(mesh);
        // What the game would refuse is a fault of the build.
        NavMeshFile.Read(bytes);
        return bytes;
    }

    /// <summary>
    /// OfType also drops the things whose footprint is null.
    /// </summary>
    private List<Area> Obstacles() =>
        [.. land.Blocks, .. WithMeshes(things.Where(static t => t.Planting is { IsSown: false, IsOpen: false })).Select(static t => t.Thing.FootprintOf(t.Mesh)).OfType<Area>()];

    private IEnumerable<(Thing Thing, Mesh Mesh)> WithMeshes(IEnumerable<Thing> some) => some.Select(thing => (thing, meshes.Build(SourceOf(thing.Planting))));

    private SourceFile SourceOf(Planting planting) => meshes.Find(planting.Mesh) ?? throw planting.Line.Problem($"there is no mesh \"{planting.Mesh}\"");

    private string MeshName(int chunk, string part) => $"{land.Name}-{chunk}-{part}.mesh";

    private void AddTemplate(string name, JsonObject root) => Templates.Add((name, root.ToJsonString()));

    /// <summary>The things of a group, each under a name of its own. Those that the camera's rays look for get their shapes.</summary>
    private static IEnumerable<JsonObject> Members(IGrouping<string, Thing> group)
    {
        // Counting starts anew for each mesh: three things of the mesh oak are named "oak", "oak
        // 2" and "oak 3".
        foreach (var (number, thing) in group.GroupBy(static t => t.Planting.Mesh).SelectMany(static kind => kind.Index()))
        {
            var node = Show(thing, Vector3.Zero);
            if (number > 0)
                node["name"] = $"{thing.Planting.Mesh} {number + 1}";
            if (group.Key == Occluders)
                node["children"] = new JsonArray(Shape("shape", LayerDef.COLLIDER, thing.Planting.Mesh + ".mesh"));
            yield return node;
        }
    }

    private static JsonObject Shape(string name, int layer, string mesh) => new()
    {
        ["name"] = name,
        ["layer"] = layer,
        [nameof(MeshCollider)] = new JsonObject { [nameof(MeshCollider.Mesh)] = mesh },
    };

    private static JsonObject Show(Thing thing, Vector3 anchor)
    {
        var node = At(thing.Position - anchor, Shown(thing.Planting.Mesh, thing.Planting.Mesh + ".mesh", "thing"));
        node["rotation"] = Numbers(new Vector3(0, thing.Turn, 0));
        node["scale"] = Math.Round(thing.Scale, 3);
        return node;
    }

    private static JsonObject Shown(string name, string mesh, string material) => new()
    {
        ["name"] = name,
        ["layer"] = LayerDef.SceneObj,
        [nameof(MeshRenderer)] = new JsonObject { [nameof(MeshRenderer.Mesh)] = mesh, [nameof(Renderer.SharedMaterials)] = $"level-{material}.material" },
    };

    /// <summary>
    /// Spreading the children runs lazy iterators such as Members and, for a land in one piece,
    /// Details with all it adds to Files and Templates. The templates of cells therefore come
    /// before that of their land.
    /// </summary>
    private static JsonObject Node(string name, IEnumerable<JsonObject> children) => new() { ["name"] = name, ["children"] = new JsonArray([.. children]) };

    private static JsonObject At(Vector3 position, JsonObject node)
    {
        node["position"] = Numbers(position);
        return node;
    }

    private static JsonArray Numbers(Vector3 vector) => new(Math.Round(vector.X, 3), Math.Round(vector.Y, 3), Math.Round(vector.Z, 3));
}
