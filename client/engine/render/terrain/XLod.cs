using Stage;

namespace BrixEngine;

/// <summary>An object that holds the detail of one level.</summary>
public sealed class XLod(SceneObject lodObj, ELod lod = ELod.LOD_0)
{
    public readonly ELod mLod = lod;
    public readonly SceneObject mLodObj = lodObj;

    /// <summary>Takes an object that is named after a level, and hides it unless that is the lowest. None for other names.</summary>
    public static XLod? Take(SceneObject thing)
    {
        var level = Array.IndexOf(Enum.GetNames<ELod>(), thing.Name);
        if (level > 0)
            thing.SetActive(false);

        return level < 0 ? null : new XLod(thing, (ELod)level);
    }

    /// <summary>The level that a quality shows; none for no quality.</summary>
    public static ELod? LevelOf(TerrainXQualityLevel quality) => quality switch
    {
        TerrainXQualityLevel.Low => ELod.LOD_1,
        TerrainXQualityLevel.Mid => ELod.LOD_2,
        TerrainXQualityLevel.High => ELod.LOD_3,
        _ => null,
    };

    /// <summary>Shows or hides the object for a level, and answers whether it is shown.</summary>
    /// <param name="lodOnly">Whether a level shows its own detail alone, without that of the lower ones.</param>
    public bool ShowFor(ELod level, bool lodOnly)
    {
        var isShown = lodOnly ? mLod == level : mLod <= level;
        mLodObj.SetActive(isShown);
        return isShown;
    }
}
