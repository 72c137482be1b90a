using Stage;

namespace BrixEngine;

/// <summary>The frame of a terrain made of height maps around the hero. It knows which map he stands on; it has no maps and makes no ground.</summary>
public sealed class InfiniteTerrain
{
    public const int chunkSize = 128;
    public const int chunkSizeInPreHeightmap = 8;

    public int maxTerrainWidth = 4096;
    public int maxTerrainHeight = 4096;
    public int maxTerrainLength = 1024;

    /// <summary>The side of one height map, in units of the world.</summary>
    public int heightmapSize = 1024;

    internal Transform? mHero { get; init; }

    internal SceneObject? mRoot { get; init; }

    /// <summary>The number of the map under the hero, row after row; -1 without a hero.</summary>
    public int GetHeightmapIndex()
    {
        if (!mHero)
            return -1;

        var (column, row) = ((int)mHero!.Position.X / heightmapSize, (int)mHero.Position.Z / heightmapSize);
        return column + row * (maxTerrainWidth / heightmapSize);
    }

    public bool Init()
    {
        if (mHero)
            return GenerateSubTerrain(GetHeightmap(GetHeightmapIndex()));

        Log.Error("InfiniteTerrain not hero!");
        return false;
    }

    public Texture? GetHeightmap(int index) => null;

    public bool GenerateSubTerrain(Texture? heightmap)
    {
        if (!heightmap)
            Log.Error("InfiniteTerrain :: GenerateSubTerrain  heightmap is null !!!");

        return heightmap;
    }

    public int GetChunkIndex() => -1;

    public bool IsEdge() => false;

    public void GenerateChunk()
    {
    }

    public void Updata()
    {
    }
}
