namespace IM;

/// <summary>The place for tracing fixed-point calculations; the game traces none.</summary>
public static class Utils
{
    public static bool EnableTrace;

    public static void Trace(string message)
    {
    }
}
