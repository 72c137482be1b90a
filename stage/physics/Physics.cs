namespace Stage;

/// <summary>Colliders, rays and bodies.</summary>
public static class Physics
{
    internal static void Step(float delta) { }
}
