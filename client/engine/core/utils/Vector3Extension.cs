using System.Numerics;

namespace BrixEngine.Implement;

public static class Vector3Extension
{
    /// <summary>Whether both stand on the same spot of the ground, whatever their height.</summary>
    public static bool EqualsVector3(this Vector3 a, Vector3 b) => a.X == b.X && a.Z == b.Z;
}
