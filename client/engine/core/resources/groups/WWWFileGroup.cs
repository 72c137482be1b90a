using Stage;

namespace BrixEngine.Implement;

/// <summary>Reads files that are in no bundle, and fetches files from the content server. It keeps none of them.</summary>
public sealed class WWWFileGroup : ResTypeGroup
{
    /// <summary>Calls back with the file's text; with none when it cannot be read.</summary>
    public void GetTextFile(string name, Action<string, string?> callback, bool fromStream = false) =>
        loadFile(name, WWWType.Text, fromStream)?.AddGotTextCallback(callback);

    /// <summary>Calls back with the file's bytes; with none when it cannot be read.</summary>
    public void GetByteFile(string name, Action<string, byte[]?> callback, bool fromStream = false) =>
        loadFile(name, WWWType.Text, fromStream)?.AddGotBytesCallback(callback);

    /// <summary>Fetches a file of the server's current resources. The callback also gets a failed request.</summary>
    /// <param name="mostBytes">The length beyond which the file is given up.</param>
    public void getWWWFileFromServer(string name, Action<string, WebRequest> callback, int mostBytes = int.MaxValue) =>
        loadFile(name, WWWType.WWW, fromStream: false, mostBytes)?.AddGotWWWCallback(callback);

    private Resource? loadFile(string name, WWWType type, bool fromStream, int mostBytes = int.MaxValue)
    {
        if (string.IsNullOrEmpty(name))
            return null;

        if (GetDownloadResource(name) is { } running && running.Loader.WWWType == type)
            return running;

        var resource = CreateResource(name, LoadPriority.Default);
        resource.Loader.WWWType = type;
        resource.Loader.IsFromWeb = type == WWWType.WWW;
        resource.Loader.IsFromStream = fromStream;
        resource.Loader.MostBytes = mostBytes;
        resource.LoadRes();
        return resource;
    }
}
