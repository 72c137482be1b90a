using Stage;

namespace BrixEngine.Implement;

/// <summary>Reads files that are in no bundle, and fetches files from the content server.</summary>
public sealed class WWWFileGroup(ResourceMgr manager) : ResTypeGroup(manager)
{
    /// <summary>Calls back with the file's text; with none when it cannot be read.</summary>
    public void GetTextFile(string name, Action<string, string?> callback) =>
        Load(name, LoaderKind.File, request => callback(name, request.Error is null ? request.Text : null));

    /// <summary>Calls back with the file's bytes; with none when it cannot be read.</summary>
    public void GetByteFile(string name, Action<string, byte[]?> callback) =>
        Load(name, LoaderKind.File, request => callback(name, request.Error is null ? request.Bytes : null));

    /// <summary>Fetches a file of the server's current resources. The callback also gets a failed request.</summary>
    public void getWWWFileFromServer(string name, Action<string, WebRequest> callback) =>
        Load(name, LoaderKind.Web, request => callback(name, request));

    private void Load(string name, LoaderKind kind, Action<WebRequest> callback)
    {
        if (name.Length == 0)
            return;

        var loader = GetDownloadResource(name) is { } running && running.Kind == kind
            ? running
            : CreateResource(name, kind, LoadPriority.Default);
        loader.Finished += finished => callback(finished.Web!);
    }
}
