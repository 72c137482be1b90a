using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>Beside a camera: a ball of sky around it, as far away as it sees.</summary>
public sealed class SkyboxFollow : Behaviour
{
    public Transform? sphere;
    public Material? mat;

    private Camera? cacheCamera;

    protected override void OnStart()
    {
        cacheCamera = Get<Camera>();
        if (sphere)
            return;

        var sky = Primitives.CreateSphere(SceneObject);
        (sky.Name, sky.Layer, sphere) = ("[SkyBox]", LayerDef.SceneObj, sky.Transform);
        sky.Get<MeshRenderer>()!.SharedMaterial = mat;
        // The whole level lies within it: it would set off every trigger, and push every body out.
        DestroyNow(sky.Get<Collider>());
    }

    protected override void OnUpdate()
    {
        if (sphere && cacheCamera)
            (sphere!.Rotation, sphere.LocalScale) = (Quaternion.Identity, new Vector3(2 * cacheCamera!.Far));
    }
}
