using System.Numerics;
using Stage;

namespace BrixEngine.Implement;

// Moves by stick: straight on as far as the ground allows, and along walls.
public sealed partial class BrixEntityMoveTo
{
    private const float NoDegree = -1000;

    /// <summary>Degrees that the stick has to turn before the way is planned anew.</summary>
    private const float LIMITMOVE = 10;

    /// <summary>Degrees to each side at which a way along a wall is looked for.</summary>
    private const float SideAngle = 15;
    private const float Far = 1000;
    private const float EdgeStep = 0.2f;

    /// <summary>Which side was better at the last walls, oldest first: he slides only when all agree.</summary>
    private readonly bool[] _leftHistory = new bool[5];
    private float _lastDegree = NoDegree;
    private bool _atEdge;
    private bool _lastBarrier;

    /// <summary>Where the actor is heading, for the collision test.</summary>
    private Vector3 _rockDir;

    /// <summary>Steers the actor: degrees clockwise from the direction in which the camera looks.</summary>
    /// <param name="shift">Further degrees, for short steps along an edge.</param>
    public void MoveDir(float degree, float shift)
    {
        if (IsRepeated(degree, shift))
            return;

        _lastBarrier = false;
        _rockDir = SeenFromCamera(degree + shift);
        if (!Actor.ClientDetour)
        {
            Steer(Grounded(Actor.Position + _rockDir, Actor.Position.Y), degree, shift);
            return;
        }

        var (far, target) = (Actor.Position + _rockDir * Far, Vector3.Zero);
        var code = Scene.GetRaycast(Actor, Actor.Position, far, ref target);
        Actor.Position = Scene.FixStartPoint(Actor.Position);
        if (code != DetourState.DT_SUCCESS)
        {
            if (!isMoving)
                _lastDegree = NoDegree;

            return;
        }

        target = Grounded(target, Actor.Position.Y);
        if (EqualsPos(target, Actor.Position) && !FindSlide(degree, far, out target))
        {
            if (Actor.StopPlayMoveAni)
                RunOnTheSpot();

            return;
        }

        isPathfinding = false;
        if (checkCollision())
            RunOnTheSpot();
        else
            Steer(target, degree, shift);
    }

    private bool IsRepeated(float degree, float shift)
    {
        var change = MathF.Abs(_lastDegree - degree);
        if (_lastBarrier && change < SideAngle)
            return true;

        return shift == 0 && change < LIMITMOVE && (_path.Count == 0 || Vector3.Distance(_path[^1], Actor.Position) >= 0.1f);
    }

    private Vector3 SeenFromCamera(float degree) =>
        Vector3.Transform(Scene.Camera.Camera.Transform.Forward, Rotations.About(Vector3.UnitY, degree)).Flat().Unit();

    /// <summary>The way is blocked: looks to both sides for the one that gets nearer to where the stick points.</summary>
    private bool FindSlide(float degree, Vector3 far, out Vector3 target)
    {
        _lastBarrier = true;
        var (left, right) = (Probe(degree - SideAngle, far), Probe(degree + SideAngle, far));
        var isLeft = left.Miss < right.Miss;
        target = Grounded(isLeft ? left.Stop : right.Stop, Actor.Position.Y);
        if (MathF.Abs(left.Miss - right.Miss) < 0.01f)
            return false;

        Array.Copy(_leftHistory, 1, _leftHistory, 0, _leftHistory.Length - 1);
        if (isLeft != _leftHistory[^1] && MathF.Abs(_lastDegree - degree) < LIMITMOVE)
            return false;

        _leftHistory[^1] = isLeft;
        return !_leftHistory.Contains(!isLeft);
    }

    /// <summary>Where a ray from a little behind the actor stops, and by how far that misses the goal.</summary>
    private (Vector3 Stop, float Miss) Probe(float degree, Vector3 far)
    {
        var start = Actor.Position - _rockDir * 0.3f;
        var stop = start;
        var code = Scene.GetRaycast(Actor, start, start + SeenFromCamera(degree) * Far, ref stop);
        return code != DetourState.DT_SUCCESS || EqualsPos(stop, start) ? (start, float.MaxValue) : (stop, Vector3.Distance(stop, far));
    }

    private void Steer(Vector3 target, float degree, float shift)
    {
        if (EqualsPos(target, Actor.Position))
        {
            _lastDegree = degree;
            RunOnTheSpot();
            return;
        }

        if (shift > 0 && Vector3.Distance(target, Actor.Position) > EdgeStep)
            target = Actor.Position + _rockDir * EdgeStep;

        endMoveByNextMove();
        _atEdge = shift != 0;
        moveStraight(target);
        _lastDegree = degree;
    }

    private void RunOnTheSpot()
    {
        // The next update may take this for an arrival, which must neither put him back on an old goal nor be told again.
        if (!isMoving)
            (_currentTarget, _onNearTarget) = (Actor.Position, null);
        PlayMoveAnim(isMoving);
    }
}
