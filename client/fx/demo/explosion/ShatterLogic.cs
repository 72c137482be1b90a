/*
 * Tags the renderers of an object and its children as explodable, then moves one shared explosion
 * to the object's centroid and sets it off.
 */
using Stage;

namespace BrixGame;

/// <summary>Blows things to pieces.</summary>
public static class ShatterLogic
{
    private const string ExplosionName = "MeshExplosion";

    private static MeshExplosion? explosion;

    public static void ToShatter(SceneObject? obj)
    {
        if (!obj)
            return;

        // Looked up only while the kept one tests false; an object already in the scene wins over
        // one made from the template.
        if (!explosion)
            explosion = (SceneObject.Find(ExplosionName) ?? BuiltIn.Load<Template>(ExplosionName)?.Create())?.Get<MeshExplosion>();

        if (explosion is null)
        {
            Log.Error($"The explosion object \"{ExplosionName}\" was not found");
            return;
        }

        foreach (var renderer in obj!.GetAllInChildren<Renderer>())
            renderer.SceneObject.Tag = MeshExplosion.Explodable;

        explosion.Transform.Position = MeshExplosion.CentroidOf(obj);
        explosion.Explode();
    }
}
