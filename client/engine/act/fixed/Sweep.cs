namespace IM;

/// <summary>A body's move within a step: from centre C0 and angle A0, at the share Alpha0 of the step, to C and A.</summary>
public struct Sweep
{
    public fNumber A;
    public fNumber A0;
    public fNumber Alpha0;
    public Vector2 C;
    public Vector2 C0;
    public Vector2 LocalCenter;

    /// <summary>Takes whole turns off both angles, so that the first lies within one turn.</summary>
    public void Normalize()
    {
        var turns = TriMath.TwoPi * fNumber.Floor(A0 / TriMath.TwoPi);
        A -= turns;
        A0 -= turns;
    }
}
