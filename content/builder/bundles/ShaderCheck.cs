using Stage;

namespace Builder.Bundles;

/// <summary>Reads shaders as the game would, to find out what is wrong with them.</summary>
internal static class ShaderCheck
{
    /// <summary>The shader as it was read; null when the text has none.</summary>
    public static Shader? Run(string text, SourceFile file, Problems problems)
    {
        Log.Written += Collect;
        var shader = Shader.Load(text, file.Place);
        Log.Written -= Collect;
        return shader;

        void Collect(LogLevel level, string message)
        {
            if (level == LogLevel.Error)
                problems.Add(message);
        }
    }
}
