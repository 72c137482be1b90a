using System.Numerics;
using Stage;

namespace Tests.Stage;

/// <summary>A fresh stage on a virtual clock, without a window. Tests that use it never run beside each other.</summary>
public abstract class StageFixture : IDisposable
{
    /// <param name="window">A real one for tests that look at pictures.</param>
    protected StageFixture(IWindow? window = null)
    {
        StageReset.Run(Clock);
        Log.Written += Collect;
        Loop = new GameLoop(window ?? Window);
    }

    protected VirtualClock Clock { get; } = new();

    protected NoWindow Window { get; } = new();

    protected GameLoop Loop { get; }

    /// <summary>Warnings and errors since the start of the test.</summary>
    protected List<string> Problems { get; } = [];

    protected static void Near(Vector3 expected, Vector3 actual, float within = 0.001f) =>
        Assert.True(Vector3.Distance(expected, actual) <= within, $"{actual} is not {expected}");

    /// <summary>Runs frames; each lasts as long as the target frame rate says.</summary>
    protected void Frames(int count = 1)
    {
        for (var i = 0; i < count; i++)
            Loop.Frame();
    }

    public virtual void Dispose()
    {
        Log.Written -= Collect;
        StageReset.Run();
        GC.SuppressFinalize(this);
    }

    private void Collect(LogLevel level, string text)
    {
        if (level > LogLevel.Info)
            Problems.Add(text);
    }
}
