using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>Moves the object along a smooth path through points.</summary>
[ForScripts]
public class TweenPath : UITweener
{
    public List<Vector3> movePath = [];

    /// <summary>Whether a model is turned to one of four sides, the way that it moves.</summary>
    public bool Orientation;

    public bool worldSpace;

    private CRSpline? _mCRSpline;

    [NoTemplate]
    public Vector3 value
    {
        get => GetPlace(worldSpace);
        set => SetPlace(value, worldSpace);
    }

    /// <summary>0 left, 1 up, 2 right, 3 down, as seen on the farm.</summary>
    public static int FromMoveDirGetOrientation(Vector2 dir)
    {
        if (Math.Abs(dir.Y) > Math.Abs(dir.X) * 1.7f)
            return dir.Y >= 0 ? 1 : 3;
        return dir.X >= 0 ? 2 : 0;
    }

    /// <summary>Takes over a changed <see cref="movePath"/>.</summary>
    public void RestPath() => _mCRSpline = movePath.Count > 0 ? new CRSpline([.. movePath]) : null;

    protected override void OnCreate() => RestPath();

    protected override void OnUpdate(float factor, bool isFinished)
    {
        if (_mCRSpline is null)
            return;
        var next = _mCRSpline.Interp(factor);
        if (Orientation)
            Turn(next - Transform.Position);
        value = next;
    }

    private void Turn(Vector3 way)
    {
        if (Math.Abs(way.X) <= 0.001f && Math.Abs(way.Y) <= 0.001f)
            return;
        var side = FromMoveDirGetOrientation(new Vector2(way.X, way.Y));
        // The farm is seen from above: whoever goes across leans with the ground.
        Transform.Euler = new Vector3(side switch { 0 => -45, 2 => 45, _ => 0 }, side * 90, 0);
    }
}
