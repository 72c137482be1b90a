namespace BrixEngine.Implement;

/// <summary>Whole files, and the endings by which the kinds of assets are told apart.</summary>
public abstract class EngineFileUtil
{
    public const string msIndexMapSpliter = ":";

    public const string m_templateExt = ".template";
    public const string m_engineExt = ".scene";
    public const string m_sceneExt = ".scene";
    public const string m_hmdExt = m_engineExt + ".txt";

    public const string m_fbxExt = ".fbx";
    public const string m_matExt = ".mat";
    public const string m_maxExt = ".max";
    public const string m_animExt = ".anim";

    /// <summary>Stands in the file name of a model that is there for its animation.</summary>
    public const string m_animSrcFileContain = "@";

    public const string m_txtExt = ".txt";
    public const string m_md5Ext = ".md5.txt";
    public const string m_packExt = ".pack.txt";
    public const string m_curveAnimExt = ".ca.txt";
    public const string m_sceneDataExt = ".scene.txt";
    public const string m_bundleExt = ".bundle";
    public const string m_bytesExt = ".bytes";
    public const string m_reportExt = ".report.txt";
    public const string m_oggExt = ".ogg";
    public const string m_assetExt = ".asset";
    public const string m_txtidxExt = ".txt_idx";
    public const string m_idxExtPost = "_idx";

    /// <summary>The files of a folder whose names match a pattern with "*" and "?".</summary>
    public static List<string> GetFilesFunc(string path, string searchPattern, bool includeSubDir) =>
        [.. Directory.GetFiles(path, searchPattern, includeSubDir ? SearchOption.AllDirectories : SearchOption.TopDirectoryOnly)];

    public static long GetFileLength(string path) => new FileInfo(path).Length;

    public static void SaveText(string text, string path) => File.WriteAllText(path, text);

    /// <summary>The file's text; empty when there is no such file.</summary>
    public static string ReadText(string path) => File.Exists(path) ? File.ReadAllText(path) : "";
}
