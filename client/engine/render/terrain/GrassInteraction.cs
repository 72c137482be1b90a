using System.Numerics;
using Stage;

namespace BrixEngine;

/// <summary>Tells the grass's shader where it is trodden: at high quality in a texture whose traces fade, else as one position.</summary>
public sealed class GrassInteraction
{
    private const int mTexSize = 256;
    private const float mWaveDistance = 1;
    private const int MaxRadius = 10;
    private const float DefaultRadius = 0.5f, MinRadius = 0.01f;

    /// <summary>Strength gained in a second.</summary>
    private const float RiseSpeed = 10;

    /// <summary>While no pass runs, the oldest positions beyond this many are dropped.</summary>
    private const int MaxQueued = 256;

    private static readonly int mObstacleTexId = ShaderProperty.Number("_GrassShader_ObstacleTex");
    private static readonly int mObjstaclePosId = ShaderProperty.Number("_GrassShader_ObstaclePos");
    private static readonly Texture untrodden = new(1, 1, [0, 0, 0, 0], "untrodden grass");

    /// <summary>Positions, with their radius in w.</summary>
    private static readonly Queue<Vector4> mPosList = [];

    private readonly HashSet<int> mMinusIndex = [];
    private readonly HashSet<int> mAddIndex = [];

    /// <summary>Finer than the texture's bytes, in which a slow fade would be rounded away.</summary>
    private float[] strengths = [];
    private int mLength;
    private Vector3 mTerrainOffset;
    private float mWaveTime;
    private TerrainXQualityLevel mCurTerrainLevel = TerrainXQualityLevel.None;

    public static GrassInteraction Instance { get; } = new();

    /// <summary>Lies over the terrain, x along x and y along z; its alpha is how far the grass is bent.</summary>
    public Texture? mTex { get; private set; }

    public float mWaveTimeCount { get; private set; }

    internal static int QueuedCount => mPosList.Count;

    /// <summary>Reports where somebody stands; w is his radius, or 0 for the usual one.</summary>
    public static void UpdatePos(float x, float y, float z, float w, ETexMask mask) => Instance.AddPos(x, y, z, w <= MinRadius ? DefaultRadius : w);

    public static void UpdateCircle(float x, float y, float z, float radius, ETexMask mask) => Instance.AddPos(x, y, z, radius);

    public void AddPos(float x, float y, float z, float w)
    {
        if (mPosList.Count == MaxQueued)
            mPosList.Dequeue();

        mPosList.Enqueue(new Vector4(x, y, z, w));
    }

    public void ClearPlayer() => mPosList.Clear();

    /// <summary>Lays the field over a terrain that begins at x and z.</summary>
    /// <param name="waveTime">Seconds in which trodden grass rises again.</param>
    public void DoStart(float x, float y, float z, float waveTime, int length, TerrainXQualityLevel qualityLevel)
    {
        (mLength, mWaveTime, mTerrainOffset) = (length, waveTime, new Vector3(x, 0, z));
        Shader.Globals.Set(ShaderProperty.Number("_GrassShader_WaveDistance"), new Vector4(mWaveDistance, 0, 0, 0));
        Shader.Globals.Set(ShaderProperty.Number("_TerrainOffsetSize"), new Vector4(mTerrainOffset, length));
        SwitchQuality(qualityLevel);
    }

    public void SwitchQuality(TerrainXQualityLevel level)
    {
        if (level == mCurTerrainLevel)
            return;

        DoEnd();
        mCurTerrainLevel = level;
        if (level != TerrainXQualityLevel.High)
            return;

        strengths = new float[mTexSize * mTexSize];
        mTex = new Texture(mTexSize, mTexSize, new byte[strengths.Length * 4], "trodden grass") { Filter = TextureFilter.Point };
        Shader.Globals.Set(mObstacleTexId, mTex);
    }

    public void DoUpdate()
    {
        if (mCurTerrainLevel == TerrainXQualityLevel.High)
            GrassInteractionHigh();
        else
            GrassInteractionLow();
    }

    /// <summary>Destroys the texture with all traces. The next level makes a new one, whatever its quality.</summary>
    public void DoEnd()
    {
        StageObject.Destroy(mTex);
        (mTex, strengths, mCurTerrainLevel) = (null, [], TerrainXQualityLevel.None);
        mAddIndex.Clear();
        mMinusIndex.Clear();
        Shader.Globals.Set(mObstacleTexId, untrodden);
    }

    private void GrassInteractionHigh()
    {
        while (mPosList.TryDequeue(out var position))
        {
            if (mLength >= 1)
                Tread(position.AsVector3() - mTerrainOffset, position.W);
        }

        foreach (var index in mAddIndex)
        {
            if (Bend(index, Time.Delta * RiseSpeed) < 1)
                continue;

            mMinusIndex.Add(index);
            mAddIndex.Remove(index);
        }

        foreach (var index in mMinusIndex)
        {
            if (Bend(index, mWaveTime > 0 ? -Time.Delta / mWaveTime : -1) == 0)
                mMinusIndex.Remove(index);
        }
    }

    private void GrassInteractionLow()
    {
        if (!mPosList.TryPeek(out var first))
            return;

        Shader.Globals.Set(mObjstaclePosId, first with { W = 0 });
        mWaveTimeCount = mWaveTime;
        ClearPlayer();
    }

    /// <summary>Lets a diamond of texels around a place of the terrain rise.</summary>
    private void Tread(Vector3 place, float radius)
    {
        Shader.Globals.Set(mObjstaclePosId, new Vector4(place, 0));
        var (reach, x, z) = (Math.Min(MaxRadius, Texels(radius)), Texels(place.X), Texels(place.Z));
        for (var i = -reach; i <= reach; i++)
            for (var j = Math.Abs(i) - reach; j <= reach - Math.Abs(i); j++)
            {
                if ((x + i) * mTexSize + z + j is >= 0 and < mTexSize * mTexSize and var index)
                    mAddIndex.Add(index);
            }
    }

    private int Texels(float length) => (int)(length / mLength * mTexSize);

    /// <summary>Changes the strength of a texel and answers the new one.</summary>
    private float Bend(int index, float change)
    {
        var strength = strengths[index] = Math.Clamp(strengths[index] + change, 0, 1);
        var (x, y) = Math.DivRem(index, mTexSize);
        mTex!.Pixels![(y * mTexSize + x) * 4 + 3] = (byte)MathF.Round(strength * byte.MaxValue);
        mTex.MarkChanged(y, 1);
        return strength;
    }
}
