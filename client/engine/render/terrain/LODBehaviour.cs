using Stage;

namespace BrixEngine;

/// <summary>Shows as much of the detail of free-standing things as the quality allows. The things are its children, the detail is theirs.</summary>
public sealed class LODBehaviour : Behaviour
{
    /// <summary>Whether a level shows its own detail alone.</summary>
    public bool lodonly;

    private readonly List<XLod> xLods = [];
    private TerrainXQualityLevel mQuality = TerrainXQualityLevel.High;
    private ELod mLod = ELod.LOD_3;

    [NoTemplate]
    public TerrainXQualityLevel QualityLevel
    {
        get => mQuality;
        set
        {
            if (value != mQuality)
                Show(value);
        }
    }

    /// <summary>Puts the renderers below the object back on the lightmaps of their scene. Those of a linked part that brings none follow the level's.</summary>
    public static void LoadLightmapInfo(SceneObject root)
    {
        foreach (var setting in root.GetAllInChildren<MeshLightmapSetting>())
            setting.LoadSettings(root.Scene.FirstLightmap ?? DynamicLinkedArea.lightmapScaleOffset);
    }

    /// <summary>Chooses the level for the next update.</summary>
    public void SetQuality(TerrainXQualityLevel quality) => mLod = XLod.LevelOf(quality) ?? mLod;

    public void ChunkVisibleUpdate()
    {
        foreach (var detail in xLods)
        {
            if (detail.ShowFor(mLod, lodonly))
                LoadLightmapInfo(detail.mLodObj);
        }
    }

    protected override void OnStart()
    {
        foreach (var thing in Transform)
        {
            foreach (var detail in thing)
                xLods.Add(XLod.Take(detail.SceneObject) ?? new XLod(detail.SceneObject));
        }

        if (LightFaceEffect.SingletonInst is not { } light)
            return;

        light.SetLodBeh(this);
        Show(light.mLODQuality);
    }

    private void Show(TerrainXQualityLevel quality)
    {
        mQuality = quality;
        SetQuality(quality);
        ChunkVisibleUpdate();
    }
}
