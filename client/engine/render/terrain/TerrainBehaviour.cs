using System.Numerics;
using BrixGame;
using Stage;

namespace BrixEngine;

/// <summary>On a level's "TerrainX": shows detail around the hero, and darkens figures that stand over a shadow surface.</summary>
public sealed class TerrainBehaviour : Behaviour
{
    private const float RingInterval = 1;
    private const float ShadowDelay = 0.1f, ShadowInterval = 0.05f;
    private const float ShadowRayStart = 2000, ShadowRayLength = 3000;
    private const int AlderRings = 10;

    private static readonly int shadowSurfaceLight = ShaderProperty.Number("_ShadowSurfaceLight");

    public int mLength = 512;
    public int mWidth = 512;
    public int mHorizontalChunkNum = 8;
    public int mVerticalChunkNum = 8;

    /// <summary>Whether changes of the ring table and of the mode are taken up in every frame.</summary>
    public bool mRealTime;

    /// <summary>The level of each ring, from the hero's own chunk outwards.</summary>
    public ELod[]? mChunkLodArray;

    public bool mLodOnly;
    public Transform? mHero;
    public float mShadowSurfaceLight = 0.6f;

    /// <summary>Seconds in which trodden grass rises again.</summary>
    public float mGrassWaveTime = 8;

    public Texture? mGrassTex;
    public List<SceneObject> mShadowSceneObjects = [];

    /// <summary>Whether the detail comes in cells that the scene loads.</summary>
    public bool NeedDynamicLoad = true;

    private readonly GrassInteraction mGrassInteraction = GrassInteraction.Instance;
    private readonly List<Renderer> renderers = [];
    private TerrainBehaviourImpl? mImpl;
    private int mChunkSize;
    private TerrainXQualityLevel mQuality = TerrainXQualityLevel.High;
    private ELodProj mProj = ELodProj.NONE;

    public TerrainXQualityLevel QualityLevel => mQuality;

    [NoTemplate]
    public Transform? Hero
    {
        get => mHero;
        set
        {
            mHero = value;
            mImpl?.SetHero(value);
        }
    }

    /// <summary>Chooses the ring table, and the kind of grass.</summary>
    public void SetQualityLevel(TerrainXQualityLevel quality, ELodProj proj)
    {
        (mQuality, mProj) = (quality, proj);
        mChunkLodArray = proj switch
        {
            ELodProj.MARROW => [],
            ELodProj.ALDER => [.. Enumerable.Repeat(ELod.LOD_3, AlderRings)],
            ELodProj.KESTREL => XLod.LevelOf(quality) is { } lod ? [lod, lod] : mChunkLodArray,
            _ => [ELod.LOD_3, ELod.LOD_3],
        };
        UpdateForce();
        mGrassInteraction.SwitchQuality(quality);
    }

    /// <summary>Applies the ring table now. The mode reaches the chunks whose level changes from here on.</summary>
    public void UpdateForce()
    {
        if (mImpl is null)
            return;

        if (mChunkLodArray is not null)
            mImpl.SetLodRing(mChunkLodArray);

        mImpl.LodOnly = mLodOnly;
    }

    public void _ChunkVisableUpdate() => ChunkVisableUpdate(force: false);

    /// <inheritdoc cref="TerrainBehaviourImpl.ChunkVisibleUpdate"/>
    public void ChunkVisableUpdate(bool force) => mImpl?.ChunkVisibleUpdate(force);

    /// <inheritdoc cref="TerrainBehaviourImpl.GetCenterChunkID"/>
    public int GetCenterChunkID() => mImpl?.GetCenterChunkID() ?? -1;

    /// <summary>The keys of all detail within the rings, the hero's chunk first.</summary>
    public string[] GetVisibleLodArray() => mImpl?.GetVisibleLodArray() ?? [];

    [ForScripts]
    public void AddShadowSurfaceSceneObject(SceneObject thing)
    {
        if (!mShadowSceneObjects.Contains(thing))
            mShadowSceneObjects.Add(thing);
    }

    [ForScripts]
    public void RemoveShadowSurfaceSceneObject(SceneObject thing) => mShadowSceneObjects.Remove(thing);

    public void ShadowSurfaceUpdate()
    {
        foreach (var thing in mShadowSceneObjects)
        {
            if (!thing)
                continue;

            var down = new Ray(thing.Transform.Position + Vector3.UnitY * ShadowRayStart, -Vector3.UnitY);
            SetShadowLight(thing, Physics.Cast(down, out _, ShadowRayLength, 1 << LayerDef.Shadow_Light_Face) ? mShadowSurfaceLight : 0);
        }
    }

    /// <summary>Writes the value into the own materials of a figure, without its effects and its shadow.</summary>
    public void SetShadowLight(SceneObject thing, float light)
    {
        thing.GetAllInChildren(renderers, includeInactive: true);
        foreach (var renderer in renderers)
        {
            if (renderer is MeshRenderer or SkinnedMeshRenderer && renderer.SceneObject.Layer is not (LayerDef.Effect or LayerDef.FakeShadow))
                renderer.Material?.Set(shadowSurfaceLight, light);
        }

        renderers.Clear();
    }

    protected override void OnStart()
    {
        if (mHorizontalChunkNum <= 0 || Transform.ChildCount < mHorizontalChunkNum * mVerticalChunkNum)
        {
            Log.Error($"{SceneObject.Path} has {Transform.ChildCount} chunks, not {mHorizontalChunkNum} x {mVerticalChunkNum}");
            return;
        }

        mChunkSize = mWidth / mHorizontalChunkNum;
        mImpl = new TerrainBehaviourImpl();
        mImpl.Init(SceneObject, mHero, mVerticalChunkNum, mHorizontalChunkNum, mChunkSize, mChunkLodArray ?? []);
        SetQualityLevel(mQuality, mProj);
        CallLater(_ChunkVisableUpdate, 0, RingInterval);
        CallLater(ShadowSurfaceUpdate, ShadowDelay, ShadowInterval);
    }

    protected override void OnUpdate()
    {
        if (mRealTime)
            UpdateForce();
    }

    protected override void OnDestroy()
    {
        mHero = null;
        mGrassInteraction.DoEnd();
    }
}
