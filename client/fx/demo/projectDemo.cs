using System.Numerics;
using BrixEngine;
using Stage;

namespace BrixGame;

/// <summary>Beside a camera: a ball follows the pointer over the land, and throws a picture of light on it.</summary>
[ForScripts]
public sealed class projectDemo : Behaviour
{
    private const float Reach = 1024;
    private const float Tilt = 75;

    /// <summary>The size of the picture.</summary>
    public float radius = 10;

    private LightFaceEffect? lfe;
    private SceneObject? test;

    /// <summary>The ball, made when it is first asked for.</summary>
    public SceneObject Test => test ? test! : test = MakeBall();

    protected override void OnEnable()
    {
        lfe = Get<LightFaceEffect>();
        lfe?.LookAtTarget = Test.Transform;
    }

    protected override void OnUpdate()
    {
        if (Get<Camera>() is not { } camera)
            return;

        if (Physics.Cast(camera.ScreenRay(Input.MousePosition), out var hit, Reach, 1 << LayerDef.SceneObj | 1 << LayerDef.Walk_Surface))
            Test.Transform.Position = hit.Point;

        lfe?.lightfaceCamDir = Vector3.Transform(Transform.Forward.Flat(), Rotations.About(Vector3.UnitX, Tilt));
    }

    private SceneObject MakeBall()
    {
        var ball = Primitives.CreateSphere();
        if (BuiltIn.Load<Template>("proj/projTex")?.Create(ball) is { } picture)
        {
            picture.SetActive(true);
            (picture.Transform.LocalScale, picture.Transform.LocalPosition) = (new Vector3(radius), Vector3.Zero);
        }

        return ball;
    }
}
