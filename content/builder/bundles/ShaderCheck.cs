using Stage;

namespace Builder.Bundles;

/// <summary>Reads shaders as the game would, to find out what is wrong with them.</summary>
internal static class ShaderCheck
{
    public static void Run(string text, SourceFile file, Problems problems)
    {
        Log.Written += Collect;
        Shader.Load(text, file.Place);
        Log.Written -= Collect;

        void Collect(LogLevel level, string message)
        {
            if (level == LogLevel.Error)
                problems.Add(message);
        }
    }
}
