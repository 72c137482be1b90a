using System.Reflection;

namespace Tests.Playing;

/// <summary>Makes <see cref="Random.Shared"/> throw the same numbers in every run, on the calling thread.</summary>
internal static class SharedDice
{
    private const BindingFlags Hidden = BindingFlags.NonPublic | BindingFlags.Static | BindingFlags.Instance;

    /// <remarks>The runtime offers no seed for it, so the state of the thread's generator is written directly.</remarks>
    public static void Seed(int seed)
    {
        Random.Shared.Next();
        var generator = Random.Shared.GetType().GetField("t_random", Hidden)?.GetValue(null)
            ?? throw new NotSupportedException("this runtime keeps its shared dice elsewhere");
        var numbers = new Random(seed);
        foreach (var word in generator.GetType().GetFields(Hidden).Where(static word => !word.IsStatic))
            word.SetValue(generator, (ulong)numbers.NextInt64());
    }
}
