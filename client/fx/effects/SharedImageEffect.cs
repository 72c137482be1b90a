using Stage;

namespace BrixGame;

/// <summary>An effect that comes and goes often: all of its kind have one material, for the life of the game.</summary>
public abstract class SharedImageEffect(string shader) : ShaderImageEffect(shader)
{
    private static readonly Dictionary<string, Material> materials = [];

    protected override Material MakeMaterial(Shader shader)
    {
        if (!materials.TryGetValue(ShaderName, out var shared))
            materials[ShaderName] = shared = new Material(shader);
        // Its bundle may have been loaded anew.
        shared.Shader = shader;
        return shared;
    }
}
