using Stage;

namespace BrixEngine;

/// <summary>Beside the main camera of a scene: the quality of its picture, and the effects on it.</summary>
public sealed class LightFaceEffect : Component
{
    private const int SceneLayers = 1 << Layers.SceneObj | 1 << Layers.SceneEffect;

    private static LightFaceEffect? mInst;

    public float lightFaceScale = 1;
    public float roleLightAdjust;
    public float curLight = 1;
    public float fogIntensity = 1;
    public float fogStart = 5;
    public float fogEnd = 100;

    private LODBehaviour? mLodBeh;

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

    /// <summary>Whom the light follows: the hero.</summary>
    [NoTemplate]
    public Transform? LookAtTarget { get; set; }

    /// <summary>Whether the main camera leaves out the things and effects of the scene.</summary>
    [NoTemplate]
    public bool CullingSceneObj
    {
        get => Get<Camera>() is { } camera && !camera.Sees(Layers.SceneObj);
        set
        {
            if (Get<Camera>() is { } camera)
                camera.CullingMask = value ? camera.CullingMask & ~SceneLayers : camera.CullingMask | SceneLayers;
        }
    }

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

    public void SetLodBeh(LODBehaviour lodBeh) => mLodBeh = lodBeh;

    public void SetLODQuality(TerrainXQualityLevel level, ELodProj proj)
    {
        LODQuality = level;
        if (mLodBeh)
            mLodBeh!.QualityLevel = level;
    }
}
