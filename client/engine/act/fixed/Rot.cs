namespace IM;

/// <summary>A turn in the plane, as its sine and cosine.</summary>
public struct Rot
{
    public fNumber s;
    public fNumber c;

    public void SetIdentity() => (s, c) = (fNumber.zero, fNumber.one);
}
