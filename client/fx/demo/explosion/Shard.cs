/*
 * Throw builds a shard from two objects: the outer one carries the age, the collider and the body,
 * and its child only the picture. OnUpdate can thus shrink the picture without touching the
 * physics.
 */
using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>A piece of something that has exploded: it flies, lies about for a while, and dwindles away.</summary>
public sealed class Shard : Behaviour
{
    /// <summary>
    /// The last half second scales the picture from 1 to 0: at an age of 5.75 it is 0.5.
    /// </summary>
    private const float LifeSeconds = 6, DwindleSeconds = 0.5f;
    private const float ThinnestSide = 0.06f;

    private MeshRenderer look = null!;
    private float age;

    /// <summary>The shard owns the mesh from now on.</summary>
    internal static void Throw(Mesh mesh, Renderer origin, Vector3 place, Vector3 velocity)
    {
        var thing = new SceneObject("shard");
        (thing.Transform.Position, thing.Transform.Euler) = (place, Chance.InBall() * 25);
        var look = thing.Add<Shard>().look = new SceneObject("look", thing) { Layer = origin.SceneObject.Layer }.Add<MeshRenderer>();
        (look.Mesh, look.SharedMaterial) = (mesh, origin.SharedMaterial);
        // A flat piece has a side of zero; a size of (0.4, 0, 0.3) becomes (0.4, 0.06, 0.3).
        thing.Add<BoxCollider>().Size = Vector3.Max(mesh.Bounds.Size, new Vector3(ThinnestSide));
        thing.Add<Body>().AddImpulse(velocity);
    }

    protected override void OnUpdate()
    {
        age += Time.Delta;
        if (age >= LifeSeconds)
            Destroy(SceneObject);
        else if (age > LifeSeconds - DwindleSeconds)
            look.Transform.LocalScale = new Vector3((LifeSeconds - age) / DwindleSeconds);
    }

    /// <summary>
    /// The material is shared with the origin, so only the mesh goes.
    /// </summary>
    protected override void OnDestroy() => Destroy(look.Mesh);
}
