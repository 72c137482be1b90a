using Stage;

namespace BrixGame;

/// <summary>Makes materials for things on the farm, of shaders that the stage has or that come with the game.</summary>
internal static class SceneLooks
{
    /// <param name="shader">Its name, such as "Sprites/Default".</param>
    public static Material Make(string shader) =>
        new(Shader.Find(shader) ?? BuiltIn.Load<Shader>("shader/" + shader) ?? Shader.Find("Sprites/Default")!, shader);
}
