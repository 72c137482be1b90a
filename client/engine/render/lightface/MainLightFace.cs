/*
 * Holds two flat shapes as children of this object, one for the mask and one for the probe.
 * Enabling brings in the mask, while the probe waits until IsNight is first set to true. Each is
 * looked up by name in the scene and built only if none is found; Adopt then sets its layer and
 * centres it here. Built shapes share one quad but have a material each, and OnDestroy destroys
 * all three.
 */
using System.Numerics;
using Stage;

namespace BrixEngine;

/// <summary>Follows the hero with two shapes of the light face: a mask that lets its edges fade, and at night the probe that lights his way.</summary>
public sealed class MainLightFace : Behaviour
{
    private const int MaskQueue = 5000, ProbeQueue = 5200;

    private static readonly int darkId = ShaderProperty.Number("_dark");
    private static readonly int lightId = ShaderProperty.Number("_Light");

    private Vector2 probeSize = new(0, 1);
    private SceneObject? mProbeLightFaceSceneObject;
    private SceneObject? mMaskLightFaceSceneObject;
    private Material? mProbeLightFaceMat;
    private Material? mMaskLightFaceMat;
    private Mesh? mMainLightFaceMesh;

    /// <summary>How bright the probe is: x in its dim outer part, y in its middle.</summary>
    [NoTemplate]
    public Vector2 ProbeSize
    {
        get => probeSize;
        set
        {
            probeSize = value;
            ShowProbeSize();
        }
    }

    [NoTemplate]
    public bool IsNight
    {
        get;
        set
        {
            field = value;
            // Only the first night finds or makes the probe; later changes just switch it.
            // ProbeMaterial runs only when the search finds nothing, so a shape that was found
            // keeps the material it has.
            if (value && !mProbeLightFaceSceneObject)
                mProbeLightFaceSceneObject = Adopt(SceneObject.Find("[Probe_LightFace]") ?? MakeShape("[Probe_LightFace]", ProbeMaterial()));

            if (mProbeLightFaceSceneObject)
                mProbeLightFaceSceneObject!.SetActive(value);
        }
    }

    protected override void OnEnable()
    {
        if (mMaskLightFaceSceneObject)
            mMaskLightFaceSceneObject!.SetActive(true);
        else
            mMaskLightFaceSceneObject = Adopt(SceneObject.Find("[Mask_LightFace]") ?? MakeShape("[Mask_LightFace]", MaskMaterial()));
    }

    protected override void OnDestroy()
    {
        Destroy(mProbeLightFaceMat);
        Destroy(mMaskLightFaceMat);
        Destroy(mMainLightFaceMesh);
    }

    private static Material? MakeMaterial(string shaderName, int queue, string texture)
    {
        if (Shader.Find(shaderName) is { } shader)
            return new Material(shader) { Queue = queue, MainTexture = BuiltIn.Load<Texture>(texture) };

        Log.Error($"Not Find {shaderName} Shader!!");
        return null;
    }

    /// <summary>
    /// Corners 0 to 3 are top left, top right, bottom left and bottom right; the two triangles
    /// share the edge from 1 to 2, and v grows downwards.
    /// </summary>
    private static Mesh MakeQuad() => new("light face")
    {
        Vertices = [new(-1, 1, 0), new(1, 1, 0), new(-1, -1, 0), new(1, -1, 0)],
        Normals = [.. Enumerable.Repeat(Vector3.UnitY, 4)],
        Colors = [.. Enumerable.Repeat(Color32.White, 4)],
        Uv = [new(0, 0), new(1, 0), new(0, 1), new(1, 1)],
        Indices = [0, 1, 2, 2, 1, 3],
    };

    private Material? MaskMaterial() => mMaskLightFaceMat ??= MakeMaterial("Brix/Main LightFace Mask", MaskQueue, "LightFaceHelp/LightFaceMask");

    private Material? ProbeMaterial()
    {
        mProbeLightFaceMat ??= MakeMaterial("Brix/Effect/Probe", ProbeQueue, "LightFaceHelp/Probe");
        // A ProbeSize set before the material existed has only been kept in the field, so it is
        // written here.
        ShowProbeSize();
        return mProbeLightFaceMat;
    }

    private void ShowProbeSize()
    {
        // A size of (1.5, -0.2) reaches the shader as 1 and 0, while the property still returns it
        // unclamped.
        mProbeLightFaceMat?.Set(darkId, Math.Clamp(probeSize.X, 0, 1));
        mProbeLightFaceMat?.Set(lightId, Math.Clamp(probeSize.Y, 0, 1));
    }

    private SceneObject MakeShape(string name, Material? material)
    {
        var shape = new SceneObject(name);
        var renderer = shape.Add<MeshRenderer>();
        (renderer.Mesh, renderer.SharedMaterial) = (mMainLightFaceMesh ??= MakeQuad(), material);
        return shape;
    }

    private SceneObject Adopt(SceneObject shape)
    {
        shape.Layer = LayerDef.LIGHT_FACE;
        // The parent comes first, since the local place and scale set below are measured from it.
        shape.Transform.SetParent(Transform);
        (shape.Transform.LocalPosition, shape.Transform.LocalScale) = (Vector3.Zero, Vector3.One);
        return shape;
    }
}
