using Stage;

namespace BrixEngine;

/// <summary>Gives the chunks of a terrain their levels of detail, in square rings around the hero.</summary>
public sealed class TerrainBehaviourImpl
{
    private const int Nowhere = -99;

    private Transform? mHeroObj;
    private SceneObject? mTerrainXObj;
    private int mMaxRow;
    private int mMaxCol;
    private int mSize;
    private ChunkBeh[][] mChunkGrid = [];
    private ELod[] mLodRing = [];
    private int mCurrRow = Nowhere;
    private int mCurrCol = Nowhere;

    public bool LodOnly { get; set; }

    public void SetHero(Transform? hero) => mHeroObj = hero;

    /// <param name="terrainxObj">Its first children are the chunks, row after row.</param>
    /// <param name="loadarray">The level of each ring, from the hero's own chunk outwards.</param>
    public void Init(SceneObject terrainxObj, Transform? heroObj, int maxRow, int maxCol, int size, ELod[] loadarray)
    {
        (mTerrainXObj, mHeroObj, mMaxRow, mMaxCol, mSize) = (terrainxObj, heroObj, maxRow, maxCol, size);
        mLodRing = [.. loadarray];
        mChunkGrid = new ChunkBeh[maxRow][];
        for (var row = 0; row < maxRow; row++)
        {
            mChunkGrid[row] = new ChunkBeh[maxCol];
            for (var col = 0; col < maxCol; col++)
            {
                var id = row * maxCol + col;
                mChunkGrid[row][col] = new ChunkBeh();
                mChunkGrid[row][col].Init(terrainxObj.Transform.Child(id).SceneObject, id);
            }
        }
    }

    public void SetLodRing(ELod[] loadarray)
    {
        if (loadarray.AsSpan().SequenceEqual(mLodRing))
            return;

        mLodRing = [.. loadarray];
        ChunkVisibleUpdate(force: true);
    }

    /// <summary>Moves the rings to the hero's chunk if he has changed it; by force also if he has not.</summary>
    public void ChunkVisibleUpdate(bool force)
    {
        if (!mHeroObj || !mTerrainXObj)
            return;

        var place = mTerrainXObj!.Transform.ToLocalPoint(mHeroObj!.Position);
        var (row, col) = ((int)(place.Z / mSize), (int)(place.X / mSize));
        if (row == mCurrRow && col == mCurrCol && !force)
            return;

        foreach (var (chunk, _) in ChunksInRings())
            chunk.SetCurLod(ELod.LOD_0, LodOnly);

        (mCurrRow, mCurrCol) = (row, col);
        foreach (var (chunk, lod) in ChunksInRings())
            chunk.SetCurLod(lod, LodOnly);
    }

    /// <summary>-1 until the hero has been seen.</summary>
    public int GetCenterChunkID() => mCurrRow == Nowhere && mCurrCol == Nowhere ? -1 : mCurrRow * mMaxCol + mCurrCol;

    public string[] GetVisibleLodArray() => [.. ChunksInRings().SelectMany(static entry => entry.Chunk.GetVisibleLod())];

    /// <summary>The chunk in row i and column j; none outside the grid.</summary>
    public ChunkBeh? GetValidChunkBeh(int i, int j) => i >= 0 && i < mMaxRow && j >= 0 && j < mMaxCol ? mChunkGrid[i][j] : null;

    /// <summary>The chunks that are r rows or columns away, and no more.</summary>
    public ChunkBeh[] GetChunkInRing(int row, int col, int r)
    {
        var ring = new List<ChunkBeh>();
        for (var i = 0; i <= 2 * r; i++)
        {
            Take(row - r, col - r + i);
            Take(row - r + i, col - r);
            Take(row + r, col - r + i);
            Take(row - r + i, col + r);
        }

        return [.. ring];

        void Take(int i, int j)
        {
            if (GetValidChunkBeh(i, j) is { } chunk && !ring.Contains(chunk))
                ring.Add(chunk);
        }
    }

    private IEnumerable<(ChunkBeh Chunk, ELod Lod)> ChunksInRings() =>
        mLodRing.SelectMany((lod, ring) => GetChunkInRing(mCurrRow, mCurrCol, ring).Select(chunk => (chunk, lod)));
}
