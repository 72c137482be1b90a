/*
 * Unless _keepFace is set, turns the actor when UpdatePathNode takes a new point (setRotate) and
 * after each step (ResetRotation). Both build the rotation in Facing and apply it through TurnTo.
 * lastNormal carries the slope from one ResetRotation to the next.
 */
using System.Numerics;
using Stage;

namespace BrixEngine.Implement;

// Which way a walking actor faces.
public sealed partial class BrixEntityMoveTo
{
    /// <summary>Keeps the actor facing his way, and leaning with the slope if he does that.</summary>
    public void ResetRotation()
    {
        var normal = Actor.RotateUpVector ? GroundNormal(otherwise: Vector3.UnitY) : Vector3.UnitY;
        if (IsSameNormal(normal, lastNormal))
        {
            // On an unchanged slope the rotation stays; on unchanged flat ground he faces
            // _direction anew.
            if (IsSameNormal(normal, Vector3.UnitY) && !Actor.IsRotateSmoothing && _direction != Vector3.Zero)
                Actor.Rotation = Rotations.Look(_direction);

            return;
        }

        var heading = _direction.Flat();
        // While smoothing, the heading comes from RealRotation with the lean of lastNormal undone.
        // Too short a heading returns before lastNormal is stored, so the next call tries again.
        if (Actor.IsRotateSmoothing)
            heading = Vector3.Transform(Vector3.UnitZ, Rotations.FromTo(lastNormal, Vector3.UnitY) * Actor.RealRotation);
        else if (heading.Length() < 0.1f)
            return;

        lastNormal = normal;
        TurnTo(Facing(heading, normal), atOnce: true);
    }

    private static bool IsSameNormal(Vector3 a, Vector3 b) => Vector3.DistanceSquared(a, b) < 1e-10f;

    /// <summary>The turn towards a new point.</summary>
    private void setRotate(Vector3 normal)
    {
        var from = Actor.Orientation.Flat().Unit();
        var to = (_currentTarget - Actor.Position).Flat().Unit();
        // During shifted edge steps only an actor with RotateSmooth turns.
        if (to != from && to != Vector3.Zero)
            TurnTo(Facing(to, normal), atOnce: !_atEdge);
    }

    /// <summary>
    /// Tilting the heading too keeps it within the slope; a zero normal means upright.
    /// </summary>
    private Quaternion Facing(Vector3 heading, Vector3 normal) => Actor.RotateUpVector && normal != Vector3.Zero
        ? Rotations.Look(Vector3.Transform(heading, Rotations.FromTo(Vector3.UnitY, normal)), normal)
        : Rotations.Look(heading);

    /// <param name="atOnce">Whether an actor who does not turn smoothly turns at all.</param>
    private void TurnTo(Quaternion rotation, bool atOnce)
    {
        if (Actor.RotateSmooth)
            Actor.StartSmoothRotation(rotation);
        else if (atOnce)
            Actor.Rotation = rotation;
    }

    private Vector3 GroundNormal(Vector3 otherwise)
    {
        // A copy, so the ray test cannot move the actor.
        var place = Actor.Position;
        Scene.CheckPositonByRayCast(ref place, ref otherwise);
        return otherwise;
    }
}
