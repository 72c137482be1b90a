using System.Numerics;

namespace Builder.Levels;

/// <summary>All that a ".land" file says. Places are x and z in the world.</summary>
internal sealed class LandSource(string name)
{
    public string Name { get; } = name;

    /// <summary>The corner with the lowest x and z.</summary>
    public Vector2 Origin { get; set; }

    public Vector2 Size { get; set; }

    public int Columns { get; set; } = 1;

    public int Rows { get; set; } = 1;

    /// <summary>How far beyond the chunks things may stand; the ground goes on much farther.</summary>
    public float Rim { get; set; }

    /// <summary>The height of the plain.</summary>
    public float Height { get; set; } = 1;

    /// <summary>How far apart the ground's vertices are.</summary>
    public float Step { get; set; } = 0.5f;

    public bool HasLightmap { get; set; } = true;

    /// <summary>The scene that a navigation mesh is made for; null for none.</summary>
    public string? NavMeshScene { get; set; }

    /// <summary>How far walkers keep from what is in their way.</summary>
    public float WalkerRadius { get; set; } = 0.35f;

    /// <summary>Where every chunk is a tile of its own: the size of the cells of their grids.</summary>
    public float? TileCellSize { get; set; }

    /// <summary>The levels of detail that come in cells of their own.</summary>
    public HashSet<int> StreamedLods { get; } = [];

    public List<Hill> Hills { get; } = [];

    public List<(Area Area, float Depth)> Ponds { get; } = [];

    /// <summary>Where no grass grows.</summary>
    public List<Area> Bare { get; } = [];

    /// <summary>Where one can go, with the flags of that ground; later ones lie over earlier ones.</summary>
    public List<(Area Area, int Flags)> Walks { get; } = [];

    public List<Area> Blocks { get; } = [];

    public List<Planting> Plantings { get; } = [];

    public Vector2 ChunkSize => Size / new Vector2(Columns, Rows);

    public int ChunkCount => Columns * Rows;

    /// <summary>The chunk's corner with the lowest x and z.</summary>
    public Vector2 CornerOf(int chunk) => Origin + ChunkSize * new Vector2(chunk % Columns, chunk / Columns);

    /// <summary>Where the chunk's object stands. A tile hangs on its far edge, as the scene lays it.</summary>
    public Vector3 AnchorOf(int chunk) => CornerOf(chunk) is var corner ? new Vector3(corner.X, 0, corner.Y + (TileCellSize is null ? 0 : ChunkSize.Y)) : default;

    /// <summary>The chunk that a place lies in, or is nearest to.</summary>
    public int ChunkAt(Vector2 place)
    {
        var index = (place - Origin) / ChunkSize;
        return Math.Clamp((int)index.Y, 0, Rows - 1) * Columns + Math.Clamp((int)index.X, 0, Columns - 1);
    }

    /// <summary>A place's second uv in a chunk's meshes.</summary>
    public Vector2 ShareOf(int chunk, Vector2 place) => (place - CornerOf(chunk)) / ChunkSize;
}
