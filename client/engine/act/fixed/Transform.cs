namespace IM;

/// <summary>A place and a turn in the plane.</summary>
public struct Transform
{
    public Vector2 p;
    public Rot q;

    public void SetIdentity()
    {
        p = Vector2.Zero;
        q.SetIdentity();
    }
}
