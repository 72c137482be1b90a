namespace Builder;

/// <summary>A turn at something that only one process may do at a time. It ends with the process at the latest.</summary>
internal static class Turn
{
    public static FileStream Take(string file)
    {
        while (true)
        {
            try
            {
                return new FileStream(file, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            }
            catch (IOException) when (Directory.Exists(Path.GetDirectoryName(file)))
            {
                Thread.Sleep(50);
            }
        }
    }
}
