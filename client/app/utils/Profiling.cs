using BrixGame;

namespace Utils;

/// <summary>Marks stretches of code for a profiler. This edition has none, so a mark costs nothing.</summary>
[ForScripts]
public static class Profiling
{
    public static ProfilingData Sample(string name) => default;

    /// <summary>Its end is the end of the stretch.</summary>
    public readonly struct ProfilingData : IDisposable
    {
        public void Dispose()
        {
        }
    }
}
