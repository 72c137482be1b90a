namespace Tests;

/// <summary>For tests that count the bytes which their thread allocates.</summary>
internal static class Allocations
{
    /// <summary>The count to begin with.</summary>
    /// <remarks>A thread takes memory in chunks, and a collection that others cause would count the rest of its chunk as used. After this call it holds none.</remarks>
    public static long Begin()
    {
        GC.Collect(0);
        return GC.GetAllocatedBytesForCurrentThread();
    }
}
