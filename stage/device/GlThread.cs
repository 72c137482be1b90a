using System.Runtime.InteropServices;

namespace Stage;

/// <summary>Lets Mesa run its driver on a thread of its own, so that the game does not wait while vertices are worked out in software.</summary>
internal static partial class GlThread
{
    /// <summary>The first wish counts.</summary>
    public static void Ask(bool isWanted = true)
    {
        // Mesa reads the process's own environment, which .NET's variables do not reach.
        if (!OperatingSystem.IsLinux())
            return;
        _ = SetVariable("mesa_glthread", isWanted ? "true" : "false", 0);
        // Or it would remark on that.
        _ = SetVariable("MESA_DEBUG", "silent", 0);
    }

    [LibraryImport("libc", EntryPoint = "setenv", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int SetVariable(string name, string value, int overwrite);
}
