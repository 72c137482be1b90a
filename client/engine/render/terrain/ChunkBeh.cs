using Stage;

namespace BrixEngine;

/// <summary>One square of a terrain, with its detail.</summary>
public sealed class ChunkBeh
{
    private readonly List<XLod> mPrecastLodList = [];

    public ELod mlod { get; private set; }

    public SceneObject? mChunkObj { get; private set; }

    /// <summary>Its place among the terrain's children.</summary>
    public int mID { get; private set; }

    public void Init(SceneObject chunkobj, int id)
    {
        (mChunkObj, mID) = (chunkobj, id);
        foreach (var child in chunkobj.Transform)
        {
            if (XLod.Take(child.SceneObject) is { } detail)
                mPrecastLodList.Add(detail);
        }
    }

    /// <summary>Shows the detail of a level; nothing happens when the chunk is at that level, whatever the mode.</summary>
    public void SetCurLod(ELod lod, bool lodonly)
    {
        if (lod == mlod)
            return;

        mlod = lod;
        foreach (var detail in mPrecastLodList)
            detail.ShowFor(lod, lodonly);
    }

    /// <summary>The keys of the detail up to the chunk's level, as the names of streamed cells end.</summary>
    public string[] GetVisibleLod() => [.. mPrecastLodList.Where(detail => detail.mLod <= mlod).Select(detail => $"Chunk_{mID}_{detail.mLod}")];
}
