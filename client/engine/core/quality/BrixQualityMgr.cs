using Stage;

namespace BrixEngine.Implement;

/// <summary>Passes the quality on to the scene's light, and reloads the details that a scene has beside it.</summary>
public sealed class BrixQualityMgr : IBrixQualityMgr
{
    /// <summary>Behind a scene's name: the scene with its details.</summary>
    private const string AdditiveSceneSpecialFlagStr = "_LOD_1";

    /// <summary>In MB.</summary>
    private const int MemoryToCache = 600;

    private ELodProj mProj = ELodProj.KESTREL;

    public QualityType CurQualityType { get; private set; } = QualityType.Height;

    public QualityType EffectQuality { get; set; } = QualityType.Height;

    public bool CanCacheObject { get; } = Device.MemorySize > MemoryToCache;

    public void SetProj(ELodProj proj) => mProj = proj;

    public void HeightQuality() => SetQuality(QualityType.Height, TerrainXQualityLevel.High);

    public void MidQuality() => SetQuality(QualityType.Mid, TerrainXQualityLevel.Mid);

    public void LowQuality() => SetQuality(QualityType.Low, TerrainXQualityLevel.Low);

    public void SetLODQuality(TerrainXQualityLevel level) => LightFaceEffect.SingletonInst?.SetLODQuality(level, mProj);

    private void SetQuality(QualityType quality, TerrainXQualityLevel level)
    {
        CurQualityType = quality;
        try
        {
            LightFaceEffect.SingletonInst?.SetQualityLevel(level, mProj);
        }
        catch (Exception e) when (quality == QualityType.Height)
        {
            // It may be more than the device can do.
            Log.Error(e.ToString());
        }

        ReloadDetails(Scenes.Active.Name + AdditiveSceneSpecialFlagStr);
    }

    private static void ReloadDetails(string scene)
    {
        if (BrixRootCore.ResMgr.GetBundleName(scene + AssetKinds.Scene).Length == 0)
            return;

        SceneLoader.Unload(scene);
        BrixRootCore.ResMgr.GetAdditiveScene(scene);
    }
}
