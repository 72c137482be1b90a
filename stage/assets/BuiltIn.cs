namespace Stage;

/// <summary>The resources that come with the game and are always there, by path without extension: <c>BuiltIn.Load&lt;Texture&gt;("tex/dissolve")</c>.</summary>
public static class BuiltIn
{
    public const string FileName = "builtin.bundle";

    private static Bundle? bundle;

    /// <summary>The resource at the path; null when there is none of that type.</summary>
    public static T? Load<T>(string path) where T : StageObject
    {
        if (!bundle)
            bundle = OpenPackaged();
        return bundle?.Find(path, typeof(T)) is null ? null : bundle.LoadNow(path, typeof(T)) as T;
    }

    private static Bundle? OpenPackaged()
    {
        var path = Path.Combine(Folders.Packaged, FileName);
        try
        {
            return Bundle.OpenNow(path);
        }
        catch (AssetException e)
        {
            Log.Error(e.Message);
            return null;
        }
    }
}
