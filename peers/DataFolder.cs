namespace Peers;

/// <summary>Where the servers keep the farms and the login key: for the owner's eyes only, and for one process at a time.</summary>
public sealed class DataFolder : IDisposable
{
    // What the system answers when somebody else holds a file: on Linux, on macOS, on Windows.
    private static readonly int[] heldByAnother = [11, 35, unchecked((int)0x80070020)];

    private readonly string folder;
    private readonly FileStream hold;

    /// <exception cref="IOException">The folder is in use, or cannot be written.</exception>
    public DataFolder(string folder)
    {
        this.folder = folder;
        Directory.CreateDirectory(folder);
        if (!OperatingSystem.IsWindows())
            File.SetUnixFileMode(folder, File.GetUnixFileMode(folder) & (UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute));
        try
        {
            hold = new FileStream(Path.Combine(folder, "in-use"), FileMode.OpenOrCreate, FileAccess.Write, FileShare.None);
        }
        catch (IOException e) when (heldByAnother.Contains(e.HResult))
        {
            throw new IOException($"The game is running already: {folder} is in use.", e);
        }
    }

    public string LoginKey => Path.Combine(folder, "login.key");

    public static string FarmsIn(string folder) => Path.Combine(folder, "farms.db");

    public void Dispose() => hold.Dispose();
}
