using System.Collections.Concurrent;

namespace Stage;

/// <summary>Numbers for the names of shader properties, so that a draw looks up no text.</summary>
public static class ShaderProperty
{
    private static readonly ConcurrentDictionary<string, int> numbers = new();
    private static readonly Lock numbering = new();

    public static readonly int MainTex = Number("_MainTex");
    public static readonly int Color = Number("_Color");
    public static readonly int Lightmap = Number("_Lightmap");
    public static readonly int LightmapScaleOffset = Number("_LightmapScaleOffset");

    public static int Number(string name)
    {
        if (numbers.TryGetValue(name, out var number))
            return number;
        lock (numbering)
            return numbers.GetOrAdd(name, numbers.Count);
    }
}
