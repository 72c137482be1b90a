namespace BrixGame;

/// <summary>Calls to the host of the game. Without a host they do nothing.</summary>
public static class AndroidAgent
{
    public static void UploadUserFile(string bucket, string key, string path, bool append)
    {
    }

    public static void DownloadUserFile(string bucket, string key, string path)
    {
    }
}
