using System.Diagnostics;

namespace Builder;

/// <summary>Tells how far a long build is: on a terminal in one line that changes, elsewhere in a line for every tenth. A short one says nothing.</summary>
internal sealed class ProgressLine(Stopwatch clock)
{
    private static readonly TimeSpan longBuild = TimeSpan.FromSeconds(2);

    private readonly Lock gate = new();
    private int shown = -1;

    public void Show(int made, int all)
    {
        var step = Console.IsOutputRedirected ? 10 : 1;
        var percent = 100 * made / Math.Max(made, all) / step * step;
        lock (gate)
        {
            if (percent <= shown || clock.Elapsed < longBuild)
                return;
            shown = percent;
            Console.Write($"Drawing the pictures and composing the sounds: {percent} %{(Console.IsOutputRedirected || percent == 100 ? '\n' : '\r')}");
        }
    }
}
