using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>Breaks the tagged meshes around it into shards, and throws those away from its place.</summary>
public sealed class MeshExplosion : Component
{
    public const string Explodable = "Explodable";

    public float Radius = 10;

    /// <summary>Units a second, outwards and upwards.</summary>
    public float Speed = 3, Lift = 5;

    /// <summary>The middle of all that an object shows.</summary>
    public static Vector3 CentroidOf(SceneObject thing)
    {
        var renderers = thing.GetAllInChildren<Renderer>();
        return renderers.Count == 0 ? thing.Transform.Position : renderers.Aggregate(Vector3.Zero, static (sum, renderer) => sum + renderer.Bounds.Center) / renderers.Count;
    }

    public void Explode()
    {
        var middle = Transform.Position;
        var victims = SceneObject.FindAll<MeshRenderer>()
            .FindAll(renderer => renderer.SceneObject.Tag == Explodable && renderer.Mesh && Vector3.Distance(renderer.Bounds.Center, middle) <= Radius);
        foreach (var victim in victims)
        {
            foreach (var (piece, place) in MeshBreaker.Break(victim.Mesh!, victim.Transform.LocalToWorld))
            {
                var way = (place - middle).Unit() + Chance.InBall() * 0.4f;
                Shard.Throw(piece, victim, place, way * Speed + Vector3.UnitY * Lift * Chance.Between(0.6f, 1));
            }

            victim.SceneObject.SetActive(false);
        }
    }
}
