using System.Diagnostics;
using System.Globalization;

namespace Stage;

/// <summary>What the frames since the last restart cost.</summary>
public static class FrameStats
{
    private static readonly float[] cpu = new float[1 << 15];
    private static readonly float[] sorted = new float[1 << 15];
    private static long began = Stopwatch.GetTimestamp();
    private static long allocated, allocatedBefore, drawCalls;
    private static double cpuBefore;

    public static int Frames { get; private set; }

    /// <summary>Seconds from the start of the process to the end of its first frame: when the player sees something.</summary>
    public static double FirstFrame { get; private set; }

    /// <summary>Frames a second of real time.</summary>
    public static double Fps => Frames / Math.Max(0.001, Stopwatch.GetElapsedTime(began).TotalSeconds);

    /// <summary>
    /// What the game's thread worked in one frame, in milliseconds: without waiting for the screen, and without the driver's
    /// threads, which draw in software where there is no graphics card.
    /// </summary>
    /// <param name="share">0.5 for the middle frame, 0.95 for one that only a twentieth of the frames exceed.</param>
    public static float CpuMs(double share)
    {
        var count = Math.Min(Frames, cpu.Length);
        if (count == 0)
            return 0;
        cpu.AsSpan(0, count).CopyTo(sorted);
        Array.Sort(sorted, 0, count);
        return sorted[Math.Min(count - 1, (int)(count * share))];
    }

    public static double AllocatedPerFrame => (double)allocated / Math.Max(1, Frames);

    /// <summary>Calls to the graphics card in the middle of all frames.</summary>
    public static double DrawCalls => (double)drawCalls / Math.Max(1, Frames);

    public static int Textures => Rendering.Device?.Textures ?? 0;

    public static int Meshes => Rendering.Device?.Meshes ?? 0;

    public static int Programs => Rendering.Device?.Programs ?? 0;

    public static double TextureMb => (Rendering.Device?.TextureBytes ?? 0) / 1048576.0;

    public static void Restart()
    {
        (Frames, allocated, drawCalls) = (0, 0, 0);
        began = Stopwatch.GetTimestamp();
    }

    /// <summary>All figures as one JSON object.</summary>
    public static string ToJson() => string.Create(CultureInfo.InvariantCulture, $$"""
        {
          "first_frame_s": {{FirstFrame:f2}},
          "frames": {{Frames}},
          "fps": {{Fps:f1}},
          "cpu_ms_p50": {{CpuMs(0.5):f2}},
          "cpu_ms_p95": {{CpuMs(0.95):f2}},
          "alloc_bytes_per_frame": {{AllocatedPerFrame:f0}},
          "draw_calls": {{DrawCalls:f0}},
          "objects": {{SceneObject.LiveCount}},
          "textures": {{Textures}},
          "texture_mb": {{TextureMb:f1}},
          "meshes": {{Meshes}},
          "programs": {{Programs}},
          "managed_mb": {{GC.GetTotalMemory(true) / 1048576.0:f1}}
        }
        """);

    internal static void BeginFrame()
    {
        allocatedBefore = GC.GetAllocatedBytesForCurrentThread();
        cpuBefore = ThreadMs();
        if (Rendering.Device is { } device)
            device.DrawCalls = 0;
    }

    internal static void EndFrame()
    {
        if (FirstFrame == 0)
            FirstFrame = (DateTime.Now - Process.GetCurrentProcess().StartTime).TotalSeconds;
        cpu[Frames % cpu.Length] = (float)(ThreadMs() - cpuBefore);
        allocated += GC.GetAllocatedBytesForCurrentThread() - allocatedBefore;
        drawCalls += Rendering.Device?.DrawCalls ?? 0;
        Frames++;
    }

    /// <summary>How long this thread has worked; elsewhere than on Linux, how much time has passed.</summary>
    private static double ThreadMs() => (LinuxClock.Read(LinuxClock.Thread) ?? Stopwatch.GetElapsedTime(0)).TotalMilliseconds;
}
