/*
 * Places a sheet five units before the main camera after each frame's updates, rolled and lit by
 * how the flat directions of the view and of the light named sun lie to each other; without either
 * object it stays as it is.
 */
using System.Numerics;
using Stage;

namespace BrixEngine;

/// <summary>Shafts of sunlight: a sheet that hangs before the camera, with its x towards the sun.</summary>
public sealed class SunShine : Behaviour
{
    private const float Distance = 5;

    private static readonly int lightId = ShaderProperty.Number("_sunshineLight");

    public float bloomScale = 1;

    private SceneObject? mSun;
    private SceneObject? mCamera;
    private Material? mMat;

    [NoTemplate]
    public float BloomScale { get => bloomScale; set => bloomScale = value; }

    protected override void OnStart()
    {
        mSun = SceneObject.FindAll<Light>().LastOrDefault(static light => light is { Kind: LightKind.Directional, Name: "sun" })?.SceneObject;
        mCamera = Camera.Main?.SceneObject;
        mMat = Get<Renderer>()?.SharedMaterial;
    }

    // Late, when the camera has moved.
    protected override void OnLateUpdate()
    {
        if (!mCamera || !mSun)
            return;

        var eye = mCamera!.Transform;
        var (ahead, right, sunlight) = (eye.Forward.Flat().Unit(), eye.Right.Flat().Unit(), mSun!.Transform.Forward.Flat().Unit());
        var angle = Rotations.Angle(ahead, sunlight);
        // The angle alone does not tell the sides apart: light that runs 30 degrees to the right
        // of the view gives 330, to the left 30.
        var turn = Rotations.Angle(right, sunlight) < 90 ? 360 - angle : angle;
        Transform.Position = eye.Position + Distance * eye.Forward;
        Transform.Euler = eye.Euler + new Vector3(0, 0, 270 + turn);
        // Looking straight against the light gives bloomScale, looking along it the negative of
        // that.
        mMat?.Set(lightId, -Vector3.Dot(ahead, sunlight) * bloomScale);
    }
}
