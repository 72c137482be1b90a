using Stage;

namespace Builder.Bundles;

/// <summary>Reads shaders as the game would, to find out what is wrong with them.</summary>
internal static class ShaderCheck
{
    public static void Run(SourceFile file, Problems problems)
    {
        Log.Written += Collect;
        Shader.Load(new TextAsset("", file.Bytes).Text, file.Place);
        Log.Written -= Collect;

        void Collect(LogLevel level, string text)
        {
            if (level == LogLevel.Error)
                problems.Add(text);
        }
    }
}
