namespace Stage;

/// <summary>The resources that come with the game and are always there, by path without extension: <c>BuiltIn.Load&lt;Texture&gt;("tex/dissolve")</c>.</summary>
public static class BuiltIn
{
    public const string FileName = "builtin.bundle";

    private static Bundle? bundle;

    internal static bool IsInstalled => File.Exists(Path.Combine(Folders.Packaged, FileName));

    /// <summary>Null, and a word in the log, when the game was installed without it.</summary>
    internal static Bundle? Bundle => bundle ? bundle : bundle = Open(Path.Combine(Folders.Packaged, FileName));

    /// <summary>The resource at the path; null when there is none of that type.</summary>
    public static T? Load<T>(string path) where T : StageObject =>
        Bundle?.Find(path, typeof(T)) is null ? null : bundle!.LoadNow(path, typeof(T)) as T;

    private static Bundle? Open(string path)
    {
        try
        {
            return Stage.Bundle.OpenNow(path);
        }
        catch (AssetException e)
        {
            Log.Error(e.Message);
            return null;
        }
    }
}
