/*
 * Draws the light face with two orthographic cameras that share one texture and follow
 * LookAtPosition. LightFaceEffect drives it: OnEnable builds texture, cameras, sun direction and
 * light object through Init, Update aims the cameras, and _OnPreRender hands matrices and texture
 * to the shaders. Most setters only store a value, which the next Update, _OnPreRender or Init
 * carries to the cameras. The keywords, the cameras' Enabled flags and the texture have to change
 * together, which is the task of EnableLightFace and SetTexture. OnDisable undoes the keywords and
 * the texture but keeps the settings, so a later OnEnable starts from them again.
 */
using System.Numerics;
using Stage;

namespace BrixEngine;

/// <summary>The two cameras that draw the light face: one texture around the hero, with the figures' shadows in its alpha and the light shapes in its colour.</summary>
public sealed class Const
{
    /// <summary>
    /// Standing 40 back with a far plane at 50, a camera that looks straight down at height 0 sees
    /// from 39.7 above it to 10 below it. Change these numbers only together.
    /// </summary>
    private const float Near = 0.3f, Far = 50, CameraDistance = 40;
    private const int ShadowCasters = 1 << LayerDef.Player, LightShapes = 1 << LayerDef.LIGHT_FACE;

    private static readonly int strTexViewProj = ShaderProperty.Number("_texViewProj");
    private static readonly int strShadowViewProj = ShaderProperty.Number("_shadowViewProj");
    private static readonly int strLightFace = ShaderProperty.Number("_LightFace");

    private TerrainXQualityLevel mCurQulity = TerrainXQualityLevel.High;
    private bool mLightEffectEnable = true;
    private bool mIsNight;
    private Vector2 mProbeSize = new(0.5f, 2);
    private RenderTexture? mLightFaceTexture;
    private Camera? mLightFaceCamera;
    private Camera? mShadowCamera;
    private Shader? mShadowShader;
    private MainLightFace? mMainLightFace;
    /// <summary>
    /// Straight down unless SunShadowInit finds a sun to take it from.
    /// </summary>
    private Vector3 mShadowCameraDir = -Vector3.UnitY;

    /// <summary>Decides the size of the texture.</summary>
    public TerrainXQualityLevel TerrainXQulity
    {
        set
        {
            // An equal value must not get through, since CreateRenderTexture throws the present
            // texture away.
            if (value == mCurQulity)
                return;

            mCurQulity = value;
            CreateRenderTexture(value);
        }
    }

    public Camera? MainCamera { get; set; }

    public bool LightEffectEnable
    {
        set
        {
            // LightFaceEffect sets this in every frame, so only a real change may reach the
            // keywords.
            if (value == mLightEffectEnable)
                return;

            // The wish is kept even when EnableLightFace has to refuse it for want of a texture;
            // Init then applies it again.
            mLightEffectEnable = value;
            EnableLightFace(value);
        }
    }

    public Camera? LightFaceCamera => mLightFaceCamera;

    /// <summary>For the shadows of figures whose textures have holes.</summary>
    public Shader? ShadowAlphaShader { get; private set; }

    /// <summary>
    /// Reaches the camera with the next Update, through Aim.
    /// </summary>
    public int OrthographicSize { private get; set; } = 25;

    public int ShadowOrthoSize { private get; set; } = 25;

    public Color ClearColor { private get; set; } = Color.Black;

    public Vector3 LookAtPosition { private get; set; }

    public Vector3 LightFaceCameraDir { private get; set; } = -Vector3.UnitY;

    public bool IsNight
    {
        set
        {
            // Stored as well as passed on, because the light object may not exist yet;
            // CreateMainLightFace hands it over later.
            mIsNight = value;
            if (mMainLightFace)
                mMainLightFace!.IsNight = value;
        }
    }

    /// <inheritdoc cref="MainLightFace.ProbeSize"/>
    public Vector2 ProbeSize
    {
        get => mProbeSize;
        set
        {
            mProbeSize = value;
            if (mMainLightFace)
                mMainLightFace!.ProbeSize = value;
        }
    }

    private bool IsAtWork => mLightEffectEnable && mLightFaceCamera && mShadowCamera;

    /// <summary>From the world into the space of a camera with these axes, in which it looks down -z.</summary>
    public static Matrix4x4 MatrixLookAtLH(Vector3 eye, Vector3 xAxis, Vector3 yAxis, Vector3 zAxis)
    {
        // The camera looks along its forward axis, so that axis is negated to make things ahead
        // lie at negative z. With the eye at (0, 40, 0) looking straight down, z becomes (0, 1, 0)
        // and the world's origin lands at z = -40.
        var (x, y, z) = (xAxis.Unit(), yAxis.Unit(), -zAxis.Unit());
        // Laid out for row vectors: the axes fill the columns, and the last row moves the eye to
        // the origin.
        return new Matrix4x4(
            x.X, y.X, z.X, 0,
            x.Y, y.Y, z.Y, 0,
            x.Z, y.Z, z.Z, 0,
            -Vector3.Dot(x, eye), -Vector3.Dot(y, eye), -Vector3.Dot(z, eye), 1);
    }

    /// <summary>Tells the shaders where the texture lies in the world.</summary>
    public void _OnPreRender()
    {
        if (!IsAtWork)
            return;

        Shader.Globals.Set(strTexViewProj, ViewProjectionOf(mLightFaceCamera!));
        Shader.Globals.Set(strShadowViewProj, ViewProjectionOf(mShadowCamera!));
        // Draws nothing itself. It renews the cameras' settings in every frame, which is how a new
        // ClearColor gets to them.
        RenderLightFace(mShadowCamera!, mLightFaceCamera!);
        // Set anew each time, because a change of quality replaces the texture object.
        Shader.Globals.Set(strLightFace, mLightFaceTexture);
    }

    public void Update()
    {
        if (!IsAtWork)
            return;

        // Aim multiplies this by CameraDistance, so its length has to be 1: a length of 2 would
        // put the camera 80 away, with the hero beyond the far plane.
        LightFaceCameraDir = LightFaceCameraDir.Unit();
        // LightFaceEffect writes the position and direction after it has called Update, so the
        // cameras use those of its previous frame.
        Aim(mLightFaceCamera!, LightFaceCameraDir, OrthographicSize);
        Aim(mShadowCamera!, mShadowCameraDir, ShadowOrthoSize);
        if (mMainLightFace)
            mMainLightFace!.Transform.Position = LookAtPosition;
    }

    public void OnEnable() => Init();

    public void OnDisable()
    {
        // By now the keywords may be another level's.
        if (mLightFaceTexture is null)
            return;

        // Has to come before the texture goes, so that no camera stays enabled without a target.
        EnableLightFace(false);
        DestroyTextures();
    }

    public void OnDestroy() => OnDisable();

    private static Matrix4x4 ViewProjectionOf(Camera camera)
    {
        var place = camera.Transform;
        // With row vectors the view comes first and the projection second.
        return MatrixLookAtLH(place.Position, place.Right, place.Up, place.Forward) * camera.Projection;
    }

    /// <summary>A scene may bring these objects along.</summary>
    private static T FindOrMake<T>(string name)
        where T : Component, new() => (SceneObject.Find(name) ?? new SceneObject(name)).GetOrAdd<T>();

    private void Init()
    {
        // The order matters: the cameras take the texture as their target when they are made, and
        // EnableLightFace needs both, the texture to agree to switch on and the cameras to pass
        // that on to.
        CreateRenderTexture(mCurQulity);
        CreateLightFaceEffectCamera();
        EnableLightFace(mLightEffectEnable);
        SunShadowInit();
        CreateMainLightFace();
    }

    private void CreateRenderTexture(TerrainXQualityLevel quality)
    {
        DestroyTextures();
        // None gets the smallest side, just as Low does.
        var side = quality switch
        {
            TerrainXQualityLevel.High => 1024,
            TerrainXQualityLevel.Mid => 512,
            _ => 256,
        };
        SetTexture(new RenderTexture(side, side, name: "LightFaceTexture"));
    }

    private void DestroyTextures()
    {
        StageObject.Destroy(mLightFaceTexture);
        SetTexture(null);
    }

    private void SetTexture(RenderTexture? texture)
    {
        mLightFaceTexture = texture;
        // Before Init there are no cameras; they pick the texture up in CreateCamera.
        mShadowCamera?.Target = texture;
        mLightFaceCamera?.Target = texture;
    }

    /// <summary>The cameras go with the keywords: without their texture they would draw into the window.</summary>
    private void EnableLightFace(bool on)
    {
        // Without a texture the answer is off, whatever was asked. The two keywords are set as a
        // pair, so exactly one of them is on.
        on &= mLightFaceTexture is not null;
        Shader.SetKeyword("LIGHT_FACE_ON", on);
        Shader.SetKeyword("LIGHT_FACE_OFF", !on);
        mShadowCamera?.Enabled = on;
        mLightFaceCamera?.Enabled = on;
    }

    private void CreateLightFaceEffectCamera()
    {
        mLightFaceCamera = CreateCamera("[Light_Camera]", OrthographicSize, LightShapes, CameraClear.Color, order: 1);
        mShadowCamera = CreateCamera("[Shadow_Camera]", ShadowOrthoSize, ShadowCasters, CameraClear.Nothing, order: 0);
    }

    private Camera CreateCamera(string name, int size, int layers, CameraClear clear, int order)
    {
        // An object that the scene brought, or that an earlier Init made, is used again, and its
        // settings are overwritten here.
        var camera = FindOrMake<Camera>(name);
        (camera.Near, camera.Far, camera.IsOrthographic, camera.OrthographicSize) = (Near, Far, true, size);
        (camera.CullingMask, camera.Target, camera.Order) = (layers, mLightFaceTexture, order);
        (camera.Clear, camera.Background) = (clear, ClearColor);
        return camera;
    }

    private void SunShadowInit()
    {
        // The level's own fog, which knows of heights, takes its place.
        Lighting.HasFog = false;
        mShadowShader = Shader.Find("Brix/Other/FakeShadow");
        ShadowAlphaShader = Shader.Find("Brix/Other/FakeShadowAlpha");
        // Once its twin has taken over, it is found no more, and the shadows keep its direction.
        if (SceneObject.Find("sun") is not { } sun)
            return;

        // Taken before the twin is looked for, so a lone sun gives the direction too and simply
        // stays active.
        mShadowCameraDir = sun.Transform.Forward;
        if (SceneObject.Find("sun01") is not { } otherSun)
            return;

        sun.SetActive(false);
        // The twin lights every layer: -1 has all bits of the mask set.
        if (otherSun.Get<Light>() is { } light)
            (light.CullingMask, light.RenderMode) = (-1, LightRenderMode.Auto);
    }

    private void CreateMainLightFace()
    {
        if (!mMainLightFace)
            mMainLightFace = FindOrMake<MainLightFace>("[MainLightFace]");

        // Brings over what was set before the object existed.
        mMainLightFace!.ProbeSize = mProbeSize;
        mMainLightFace.IsNight = mIsNight;
    }

    private void Aim(Camera camera, Vector3 direction, int size)
    {
        // Backs off against the view direction: to look straight down at (10, 0, 5) the camera
        // goes to (10, 40, 5).
        camera.Transform.Position = LookAtPosition - CameraDistance * direction;
        camera.Transform.Forward = direction;
        camera.OrthographicSize = size;
    }

    /// <summary>From now on the shadows come first, on a cleared texture, and the light shapes go over them.</summary>
    private void RenderLightFace(Camera shadows, Camera lights)
    {
        (shadows.Clear, shadows.Background, shadows.CullingMask) = (CameraClear.Color, ClearColor, ShadowCasters);
        // If the shader was not found, the figures are drawn without a replacement.
        shadows.Replacement = mShadowShader is null ? null : new Replacement(mShadowShader);
        (lights.Clear, lights.Background, lights.CullingMask) = (CameraClear.Nothing, ClearColor, LightShapes);
    }
}
