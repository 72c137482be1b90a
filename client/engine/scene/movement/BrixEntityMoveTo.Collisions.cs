/*
 * Tests the moving actor against the scene's other actors: CanBlock sorts out those that cannot be
 * in the way, then WalksInto compares position and direction. The first hit in container order,
 * not the nearest, ends the move and is reported through OnCollision.
 */
using System.Numerics;
using Stage;

namespace BrixEngine.Implement;

// Actors who stand in each other's way.
public sealed partial class BrixEntityMoveTo
{
    /// <summary>Whether the actor walks into another one; that ends his move.</summary>
    public bool checkCollision()
    {
        if (Actor.CollisionRadius < 0.001f)
            return false;

        var (entities, place) = (Scene.Container, Actor.Position);
        for (var i = 0; i < entities.GetEntityCount(); i++)
        {
            if (entities.GetEntityByIndex(i) is not BrixActorEntity other || !CanBlock(other) || !WalksInto(other, place))
                continue;

            // The move is ended before the handler is called; _lastDegree is reset only after it.
            endMove(reach: false);
            Actor.OnCollision?.Invoke(other);
            _lastDegree = NoDegree;
            return true;
        }

        return false;
    }

    private static bool IsInFootprint(BrixActorEntity other, Vector3 point)
    {
        // Turns the point into the other actor's axes, so a rotated footprint can be tested by
        // half its sides: width 4 allows X from -2 to 2. Height is ignored.
        var local = Vector3.Transform(point - other.Position, Quaternion.Inverse(other.Rotation));
        return MathF.Abs(local.X) <= other.CollisionWidth / 2 && MathF.Abs(local.Z) <= other.CollisionDepth / 2;
    }

    private bool CanBlock(BrixActorEntity other) =>
        other != Actor && other.CollisionRadius >= 0.01f && !(isPathfinding && other.IgnorePathFindingCollision) && other.Visible && !other.IsDestroyed;

    /// <summary>Touching is not enough: whoever walks away from another gets free.</summary>
    private bool WalksInto(BrixActorEntity other, Vector3 place)
    {
        // A rectangle needs both points inside, one radius towards its centre and one along
        // _rockDir. For a ring, 0.3 is a cosine: directions more than about 72 degrees off the
        // centre pass.
        var offset = (other.Position - place).Flat();
        var radius = Actor.CollisionRadius;
        return other.CollisionType switch
        {
            CollisionTypes.Rectangle => IsInFootprint(other, place + offset.Unit() * radius) && IsInFootprint(other, place + _rockDir.Unit() * radius),
            CollisionTypes.Ring => offset.Length() < other.CollisionRadius + radius && Vector3.Dot(_rockDir.Flat().Unit(), offset.Unit()) > 0.3f,
            _ => false,
        };
    }
}
