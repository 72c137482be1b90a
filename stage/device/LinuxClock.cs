using System.Runtime.InteropServices;

namespace Stage;

/// <summary>Clocks that Linux has beside those of every system.</summary>
internal static partial class LinuxClock
{
    /// <summary>How long this thread has worked.</summary>
    public const int Thread = 3;

    /// <summary>How long the machine has been up, its sleep included.</summary>
    public const int UpTime = 7;

    /// <summary>What a clock shows; null on other systems.</summary>
    public static TimeSpan? Read(int clock) =>
        OperatingSystem.IsLinux() && Read(clock, out Timespec time) == 0 ? TimeSpan.FromSeconds(time.Seconds) + TimeSpan.FromTicks(time.Nanoseconds / TimeSpan.NanosecondsPerTick) : null;

    [LibraryImport("libc", EntryPoint = "clock_gettime")]
    private static partial int Read(int clock, out Timespec time);

    [StructLayout(LayoutKind.Sequential)]
    private struct Timespec
    {
        public nint Seconds, Nanoseconds;
    }
}
