namespace BrixEngine;

/// <summary>How fine the scene and its effects are drawn.</summary>
[BrixGame.ForScripts]
public interface IBrixQualityMgr
{
    QualityType CurQualityType { get; }

    QualityType EffectQuality { get; set; }

    /// <summary>Whether the device has memory enough to keep things that are only nice to have.</summary>
    bool CanCacheObject { get; }

    /// <summary>Sets the kind of project that the light is tuned for.</summary>
    void SetProj(ELodProj proj);

    void HeightQuality();

    void MidQuality();

    void LowQuality();

    /// <summary>Sets only how much detail distant things keep.</summary>
    void SetLODQuality(TerrainXQualityLevel level);
}
