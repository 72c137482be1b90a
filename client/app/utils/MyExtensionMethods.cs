using System.Numerics;
using System.Text;

namespace Utils;

/// <summary>Small helps with the base library's types.</summary>
public static class MyExtensionMethods
{
    public static readonly Vector3 vec3 = Vector3.Zero;

    public static void Clear(StringBuilder text) => text.Length = 0;
}
