/*
 * Looks the hero up once, a second after the start, and then checks his distance in each frame.
 * The first time he is within the radius, the template is created and placed by the local offset;
 * later visits reuse it.
 */
using System.Numerics;
using BrixEngine;
using Stage;

namespace BrixGame;

/// <summary>Makes a part of the scene when the hero first comes near. It stays.</summary>
public sealed class LoadTemplateScene : Behaviour
{
    private const float HeroDelay = 1;

    public Template? sceneTemplate;
    public Vector3 scenePosOffset;
    public float radius = 10;

    private SceneObject? scene;
    private Transform? hero;

    public bool IsInArea(Vector3 position) => Vector3.Distance(position, Transform.Position) < radius;

    protected override void OnStart() => CallLater(FindHero, HeroDelay);

    protected override void OnUpdate()
    {
        if (!hero || !sceneTemplate || !IsInArea(hero!.Position))
            return;

        if (!scene)
        {
            scene = sceneTemplate!.Create(SceneObject);
            scene.Transform.LocalPosition = scenePosOffset;
        }

        // Repeated in each frame with the hero in range, so a part switched off elsewhere comes on
        // again.
        scene!.SetActive(true);
    }

    private void FindHero() => hero = LightFaceEffect.SingletonInst?.LookAtTarget;
}
