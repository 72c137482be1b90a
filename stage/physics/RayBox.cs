using System.Numerics;

namespace Stage;

/// <summary>Whether a ray meets a box: asked so often that it has to be quick.</summary>
internal static class RayBox
{
    /// <summary>One divided by the direction, with a very large number in place of the infinite ones.</summary>
    public static Vector3 Invert(Vector3 direction) => Vector3.Clamp(Vector3.One / direction, new Vector3(-1e30f), new Vector3(1e30f));

    /// <param name="inverse">The inverted direction.</param>
    public static bool Meets(in Bounds box, Vector3 origin, Vector3 inverse, float max)
    {
        var a = (box.Min - origin) * inverse;
        var b = (box.Max - origin) * inverse;
        var near = Vector3.MaxNative(Vector3.MinNative(a, b), Vector3.Zero);
        var far = Vector3.MinNative(Vector3.MaxNative(a, b), new Vector3(max));
        var enter = near.X > near.Y ? near.X : near.Y;
        var leave = far.X < far.Y ? far.X : far.Y;
        return (enter > near.Z ? enter : near.Z) <= (leave < far.Z ? leave : far.Z);
    }
}
