using System.Numerics;
using BrixGame;
using Stage;

namespace BrixEngine;

/// <summary>Beside the main camera of a level: turns its settings and the overlays of others into the light, fog and glow that the shaders show.</summary>
[ForScripts]
public sealed partial class LightFaceEffect : Behaviour
{
    /// <summary>With less daylight than this it is night.</summary>
    private const float Dusk = 0.98f;

    private const int SceneLayers = 1 << LayerDef.SceneObj | 1 << LayerDef.SceneEffect;

    private const int HiddenLayers = 1 << LayerDef.UI | 1 << LayerDef._3DUI | 1 << LayerDef.UIMODEL | 1 << LayerDef.LIGHT_FACE
        | 1 << LayerDef.Shadow_Light_Face | 1 << LayerDef.Walk_Surface | 1 << LayerDef.Only_Depth;

    private static LightFaceEffect? mInst;

    public TerrainXQualityLevel mRenderQuality = TerrainXQualityLevel.High;

    /// <summary>How much detail distant things keep.</summary>
    public TerrainXQualityLevel mLODQuality = TerrainXQualityLevel.High;

    public ELodProj mProj = ELodProj.NONE;
    public bool lightEffectEnable = true;

    /// <summary>How far from the hero light shapes are seen, at high quality.</summary>
    public int orthographicSize = 20;

    /// <summary>How far from the hero figures throw shadows.</summary>
    public int shadowOrthoSize = 10;

    public float lightFaceScale = 1;

    /// <summary>The light by day and by night; middle grey leaves all colours as they are.</summary>
    public Color clearColor = new(0.5f, 0.5f, 0.5f), nightColor = new(0.5f, 0.5f, 0.5f);

    /// <summary>1 is full day, 0 is night.</summary>
    public float curLight = 1;

    /// <inheritdoc cref="MainLightFace.ProbeSize"/>
    public Vector2 probeSize = new(0.15f, 0.5f);

    public float roleLightAdjust;
    public bool glow = true;
    public float intensity = 0.3f;
    public float threshhold;

    /// <summary>Counted from the hero.</summary>
    public Vector3 pointLightPos = new(-4, 4, 0), specLightPos = new(0, 4, 0);

    public Vector3 lightfaceCamDir = -Vector3.UnitY;

    /// <summary>The bias of detail for high, middle and low quality.</summary>
    public Vector3 LoadBias = new(1, 0.75f, 0.5f);

    public Color fogColor = Color.White;
    public float fogIntensity = 1;
    public float fogStart = 5;
    public float fogEnd = 100;
    public float fogHeight = 50;

    // The field of grass of a scene without a terrain.
    public Vector3 offset;
    public float waveTime;
    public int terrainLength;

    private RenderImage? mRenderImage;
    private TerrainBehaviour? mTerrBeh;
    private Const? mConst;
    private XBloom? mBloom;
    private bool hasOwnGrass;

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

    public Const ConstInst => mConst ??= new Const();

    public XBloom BloomInst => mBloom ? mBloom! : mBloom = Get<XBloom>() ?? AddBloom();

    public Camera? LightFaceCamera => ConstInst.LightFaceCamera;

    /// <summary>Whom the light follows: the hero.</summary>
    [NoTemplate]
    public Transform? LookAtTarget { get; set; }

    /// <summary>Whether the main camera leaves out the things and effects of the scene.</summary>
    [NoTemplate]
    public bool CullingSceneObj
    {
        get => Get<Camera>() is { } camera && !camera.Sees(LayerDef.SceneObj);
        set
        {
            if (Get<Camera>() is { } camera)
                camera.CullingMask = value ? camera.CullingMask & ~SceneLayers : camera.CullingMask | SceneLayers;
        }
    }

    internal RenderImage RenderImageInst => mRenderImage ? mRenderImage! : mRenderImage = RenderImage.On(SceneObject);

    /// <summary>Adds an effect on the finished picture, which gets the same texture as source and target.</summary>
    public void AddImageEffect(Action<RenderTexture, RenderTexture> effect) => RenderImageInst.AddImageEffect(effect);

    public void RemoveImageEffect(Action<RenderTexture, RenderTexture> effect) => RenderImageInst.RemoveImageEffect(effect);

    /// <summary>Passes the settings on, which anybody may have written.</summary>
    public void GenericInit()
    {
        _RefreshLightFaceEnable();
        GlowEnable = glow;
        ConstInst.ShadowOrthoSize = shadowOrthoSize;
        curLight = Math.Clamp(curLight, 0, 1);
        Shader.Globals.Set(gameTimeId, curLight);
        ConstInst.IsNight = curLight < Dusk;
        _RefreshLightFaceEnable();
        ConstInst.ProbeSize = probeSize;
        ConstInst.ClearColor = PresentClearColor;
        ConstInst.LightFaceCameraDir = lightfaceCamDir;
    }

    internal void CameraInit()
    {
        if (ConstInst.MainCamera is not { } camera)
            return;

        camera.CullingMask &= ~HiddenLayers;
        (camera.Clear, camera.Background) = (CameraClear.Sky, Color.Black);
    }

    protected override void OnCreate()
    {
        // The camera of the level before outlives its scene until this one is entered. It has to go dark before this one lights up.
        if (mInst is { IsDestroyed: false, LightFaceCamera.IsDestroyed: true })
            mInst.Enabled = false;
        else if (mInst && mInst != this)
            Log.Error("Attention please. There is not allowed more than one LightFaceEffect in the scene.");

        mInst = this;
    }

    protected override void OnEnable()
    {
        ConstInst.OnEnable();
        Get<Camera>()?.BeforeRender += OnPreRender;
    }

    protected override void OnStart()
    {
        ConstInst.MainCamera = Get<Camera>();
        mTerrBeh = SceneObject.Find("TerrainX")?.Get<TerrainBehaviour>();
        GlowInit();
        FogInit();
        LightScaleUpdate();
        GenericInit();
        QualityInit();
        CameraInit();
        ShaderInit();
        StartGrass();
    }

    protected override void OnUpdate()
    {
        ConstInst.Update();
        EnvironmentArea.AllUpdate();
        GenericInit();
        GlowUpdate();
        FogUpdate();
        LightScaleUpdate();
        FollowTarget();
        if (mTerrBeh && mRenderQuality != TerrainXQualityLevel.Low)
            GrassInteraction.Instance.DoUpdate();
    }

    protected override void OnDisable()
    {
        Get<Camera>()?.BeforeRender -= OnPreRender;
        ConstInst.OnDisable();
    }

    protected override void OnDestroy()
    {
        ConstInst.OnDestroy();
        LeavePlainLight();
        if (hasOwnGrass)
            GrassInteraction.Instance.DoEnd();
    }

    private void OnPreRender(Camera camera) => ConstInst._OnPreRender();

    private XBloom AddBloom()
    {
        var bloom = SceneObject.Add<XBloom>();
        (bloom.mIntensity, bloom.mThreshhold) = (intensity, threshhold);
        return bloom;
    }

    private void StartGrass()
    {
        hasOwnGrass = mTerrBeh is null;
        if (mTerrBeh is { Transform.Position: var corner } terrain)
            GrassInteraction.Instance.DoStart(corner.X, corner.Y, corner.Z, terrain.mGrassWaveTime, terrain.mLength, terrain.QualityLevel);
        else
            GrassInteraction.Instance.DoStart(offset.X, offset.Y, offset.Z, waveTime, terrainLength, mRenderQuality);
    }

    private void FollowTarget()
    {
        if (!LookAtTarget)
            return;

        var place = LookAtTarget!.Position;
        Shader.Globals.Set(pointLightId, new Vector4(place + pointLightPos, 0));
        Shader.Globals.Set(specLightId, new Vector4(place + specLightPos, 0));
        ConstInst.LookAtPosition = place;
    }
}
