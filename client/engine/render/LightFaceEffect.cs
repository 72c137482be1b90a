using Stage;

namespace BrixEngine;

/// <summary>Beside the main camera of a scene: the quality of its picture, and the effects on it.</summary>
public sealed class LightFaceEffect : Component
{
    private static LightFaceEffect? mInst;

    /// <summary>The one of the loaded scenes.</summary>
    public static LightFaceEffect? SingletonInst
    {
        get
        {
            if (!mInst)
                mInst = SceneObject.FindAll<LightFaceEffect>().FirstOrDefault();

            return mInst;
        }
    }

    public TerrainXQualityLevel RenderQuality { get; private set; }

    /// <summary>How much detail distant things keep.</summary>
    public TerrainXQualityLevel LODQuality { get; private set; }

    private RenderImage RenderImageInst => SceneObject.GetOrAdd<RenderImage>();

    /// <summary>Adds an effect on the finished picture, which gets the same texture as source and target.</summary>
    public void AddImageEffect(Action<RenderTexture, RenderTexture> effect) => RenderImageInst.AddImageEffect(effect);

    public void RemoveImageEffect(Action<RenderTexture, RenderTexture> effect) => RenderImageInst.RemoveImageEffect(effect);

    /// <summary>Switches the shaders to their forms for the level.</summary>
    public void SetQualityLevel(TerrainXQualityLevel level, ELodProj proj)
    {
        RenderQuality = level;
        Shader.SetKeyword("QUALITY_HIGH", level == TerrainXQualityLevel.High);
        Shader.SetKeyword("QUALITY_MID", level == TerrainXQualityLevel.Mid);
        Shader.SetKeyword("QUALITY_LOW", level is TerrainXQualityLevel.Low or TerrainXQualityLevel.None);
    }

    public void SetLODQuality(TerrainXQualityLevel level, ELodProj proj) => LODQuality = level;
}
