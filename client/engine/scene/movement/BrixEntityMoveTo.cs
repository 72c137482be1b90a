using System.Numerics;
using Stage;

namespace BrixEngine.Implement;

/// <summary>Walks an actor along points: on the ground, facing his way, with the right clips, until he arrives or bumps into somebody.</summary>
public sealed partial class BrixEntityMoveTo : BrixEntityComponent
{
    /// <summary>Ground that lies farther above or below the actor than this may be a bridge over his own.</summary>
    private const float G_HeightdiffReCheck = 3;

    private bool isMoving;
    private bool isPathfinding;
    private bool _paused;
    private List<Vector3> _path = [];
    private bool needDispatchOnNear;
    private Action? _onNearTarget;
    private float _tempSpeed = -1;
    private bool _keepFace;
    private bool _keepAni;
    private Vector3 _currentTarget;
    private int _nodeIndex;
    private Vector3 lastNormal;

    /// <summary>What is left of the way to the next point, without the height.</summary>
    private float _distance = -1;
    private Vector3 _direction = Vector3.UnitZ;

    public BrixEntityMoveTo() => Enable = false;

    public BrixActorEntity Actor => (BrixActorEntity)Owner!;

    public bool IsMoving => isMoving;

    public float speed => _tempSpeed > 0 ? _tempSpeed : Actor.MoveSpeed;

    private BrixGameScene Scene => Actor.World;

    public static bool EqualsPos(Vector3 a, Vector3 b) => Vector3.Distance(a, b) < 0.01f;

    public void PauseMove() => _paused = true;

    public void RestartMove() => _paused = false;

    /// <summary>Walks to the ground under a point of the screen, or as near to it as there is ground. In the sky there is none.</summary>
    public List<Vector3> MoveTo(float x, float y, Action? onNear)
    {
        var point = Vector3.Zero;
        if (!Scene.GetIntersectTerrainPos(new Vector3(x, y, 0), ref point))
        {
            var ray = Scene.Camera.Camera.ScreenRay(new Vector2(x, y));
            var distance = (Actor.Position.Y - ray.Origin.Y) / ray.Direction.Y;
            if (distance is not (> 0 and < float.PositiveInfinity))
                return _path;

            Scene.getNearestPoint(ray.At(distance), ref point, Actor);
        }

        return MoveTo(point, onNear, 0);
    }

    public void MoveTo(List<Vector3> path, Action? onReach)
    {
        // It may be the list that an earlier move has handed out.
        var points = path == _path ? [.. path] : path;
        BeginPlanning();
        _path.AddRange(points);
        WalkPath(onReach);
    }

    /// <summary>Walks to the place and stops the distance short of it. Where there is no way, the actor stands still and nobody is called.</summary>
    public List<Vector3> MoveTo(Vector3 end, Action? onNear, float dis)
    {
        BeginPlanning();
        if (!Actor.ClientDetour)
        {
            _onNearTarget = onNear;
            moveStraight(end);
            return _path;
        }

        if (!Scene.CheckPositonByRayCast(ref end))
            Scene.getNearestPoint(end, ref end, Actor);

        List<Vector3>? found = null;
        // The stick may have left him in a wall: his way begins beside it.
        if (Scene.GetPath(Actor, Scene.FixStartPoint(Actor.Position), end, ref found) != DetourState.DT_SUCCESS)
        {
            StopMove();
            return _path;
        }

        _path = found ?? _path;
        resetEnd(dis);
        WalkPath(onNear);
        return _path;
    }

    public List<Vector3> MoveClose(Vector3 pos, Action? onClose, float dis) => MoveTo(pos, onClose, dis);

    public void MoveStraight(Vector3 end, float speed, bool keepFace, bool keepAni, Action? onReach)
    {
        BeginPlanning();
        (_tempSpeed, _keepFace, _keepAni, _onNearTarget) = (speed, keepFace, keepAni, onReach);
        moveStraight(end);
    }

    /// <summary>Walks towards the end for the time, and is then put on it.</summary>
    public void MoveStraightByTime(Vector3 end, float time, bool keepFace, bool keepAni)
    {
        MoveStraight(end, speed: 0, keepFace, keepAni, onReach: null);
        _distance = speed * time;
    }

    public void StopMove() => endMove(reach: false);

    public override void Update()
    {
        if (needDispatchOnNear)
        {
            needDispatchOnNear = false;
            _onNearTarget?.Invoke();
        }

        if (!isMoving || _paused)
            return;

        UpdatePathNode();
        UpdateForward();
    }

    private void BeginPlanning()
    {
        endMoveByNextMove();
        isPathfinding = true;
    }

    /// <summary>A move that replaces another one goes on with its clip.</summary>
    private void endMoveByNextMove()
    {
        var wasMoving = isMoving;
        _onNearTarget = null;
        clearData();
        isMoving = wasMoving;
    }

    private void WalkPath(Action? onReach)
    {
        _onNearTarget = onReach;
        if (_path.Count > 0)
        {
            beginMove();
            return;
        }

        // He is there already, and is told so with the next update: by arriving where he is, if he was under way.
        (_currentTarget, needDispatchOnNear, Enable) = (Actor.Position, !isMoving, true);
    }

    private void resetEnd(float dis)
    {
        if (dis <= 0 || _path.Count == 0)
            return;

        var last = _path[^1];
        var previous = _path.Count > 1 ? _path[^2] : Actor.Position;
        if (previous == last)
            return;

        if (dis < Vector3.Distance(previous, last))
        {
            _path[^1] = last - (last - previous).Unit() * dis;
            return;
        }

        _path.RemoveAt(_path.Count - 1);
        if (_path is [var only] && only.EqualsVector3(previous))
            _path.Clear();
    }

    private void moveStraight(Vector3 end)
    {
        if (!float.IsFinite(end.X))
        {
            _onNearTarget = null;
            StopMove();
            return;
        }

        _path.Add(end);
        beginMove();
    }

    private void beginMove()
    {
        var wasMoving = isMoving;
        (Enable, isMoving, _nodeIndex) = (true, true, 0);
        UpdatePathNode();
        if (isMoving)
            PlayMoveAnim(wasMoving);
    }

    private void UpdatePathNode()
    {
        if (_distance > 0)
            return;

        if (_nodeIndex >= _path.Count)
        {
            Arrive();
            return;
        }

        _currentTarget = _path[_nodeIndex++];
        Actor.OnUserMoveTo?.Invoke(Actor.Position, _currentTarget);
        if (!isMoving)
            return;

        if (!_keepFace)
        {
            setRotate(GroundNormal(otherwise: Vector3.Zero));
            _rockDir = _currentTarget - Actor.Position;
        }

        setForwad();
    }

    private void Arrive()
    {
        if (Actor.Position != _currentTarget)
            setActorPos(_currentTarget);

        (_lastBarrier, isMoving) = (false, false);
        stopForward(_keepAni);
    }

    private void setForwad()
    {
        if (_currentTarget.EqualsVector3(Actor.Position))
        {
            _distance = -1;
            return;
        }

        var way = (_currentTarget - Actor.Position).Flat();
        (_distance, _direction) = (way.Length(), way.Unit());
    }

    private void UpdateForward()
    {
        if (_distance <= 0 || checkCollision())
            return;

        var step = MathF.Min(speed * Time.SmoothDelta, _distance);
        _distance -= step;
        setActorPos(Actor.Position + _direction * step);
        if (!_keepFace)
            ResetRotation();
    }

    /// <summary>Puts the actor on the ground at the place; of two surfaces above each other, on the one that is nearer to it.</summary>
    private void setActorPos(Vector3 v)
    {
        var point = Grounded(v, v.Y);
        Actor.Position = point;
        if (Actor.AffectGrass)
            GrassInteraction.UpdatePos(point.X, point.Y, point.Z, 1, ETexMask.Grass);
    }

    /// <summary>The point on the ground; of two surfaces above each other, on the one that is nearer to the height.</summary>
    private Vector3 Grounded(Vector3 point, float height)
    {
        Scene.CheckPositonByRayCast(ref point);
        var gap = MathF.Abs(point.Y - height);
        var (below, normal) = (point - Vector3.UnitY, Vector3.Zero);
        return gap > G_HeightdiffReCheck && Scene.CheckPositonByRayCastCustom(ref below, ref normal) && MathF.Abs(below.Y - height) < gap ? below : point;
    }

    private void PlayMoveAnim(bool wasMoving)
    {
        if (!_keepAni && !wasMoving && !Actor.IgnoreMoveAnimation)
            PlayClips(Actor.SlowMoveAnimation, Actor.MoveAnimation, backToStand: false);

        isMoving = true;
    }

    private void stopForward(bool keepAni)
    {
        if (!keepAni && !Actor.IgnoreMoveAnimation)
            PlayClips(Actor.BreakAnimation, Actor.StandAnimation, backToStand: true);

        // Taken off first: whoever is told may start the next move, which has a callback of its own.
        var onNear = _onNearTarget;
        _onNearTarget = null;
        Actor.OnUserStopMove?.Invoke();
        onNear?.Invoke();
    }

    /// <summary>Plays the main clip, after the one that leads into it if there is one.</summary>
    private void PlayClips(string? leadIn, string main, bool backToStand)
    {
        var fade = Actor.MoveBlendTime;
        var hasLeadIn = !string.IsNullOrEmpty(leadIn);
        var first = hasLeadIn ? leadIn! : main;
        if (fade > 0)
            Actor.CrossFade(first, fade, backToStand: backToStand);
        else
            Actor.PlayAnimation(first, backToStand: false);

        if (hasLeadIn && fade > 0)
            Actor.CrossFadeQueued(main, fade, backToStand: false);
        else if (hasLeadIn)
            Actor.PlayQueued(main, backToStand: false);
    }

    private void endMove(bool reach)
    {
        if (!isMoving)
            return;

        if (!reach)
            _onNearTarget = null;

        var keptAni = _keepAni;
        clearData();
        stopForward(keptAni);
    }

    private void clearData()
    {
        isMoving = Enable = needDispatchOnNear = false;
        _atEdge = _keepFace = _keepAni = _lastBarrier = false;
        (_nodeIndex, _tempSpeed, _distance, _lastDegree) = (0, 0, -1, NoDegree);
        _path.Clear();
    }
}
