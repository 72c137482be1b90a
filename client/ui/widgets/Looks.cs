using Stage;

namespace BrixGame;

/// <summary>The materials that give pictures another look. Each is made when it is first needed and shared by all widgets.</summary>
internal static class Looks
{
    private static readonly Dictionary<string, Material> shared = [];

    public static Material Gray => Of("UI/Gray");

    public static Material Shadow => Of("UI/Shadow");

    /// <summary>A light that sweeps over the picture again and again.</summary>
    public static Material Fluxay => Of("UI/Fluxay");

    /// <summary>A sweeping light of one's own.</summary>
    /// <param name="width">The width of the light as a share of the screen's.</param>
    /// <param name="loopTime">Seconds from one sweep to the next.</param>
    /// <param name="angle">Degrees by which the light leans.</param>
    public static Material MakeFluxay(Color color, float width, float loopTime, int angle)
    {
        var material = new Material(Fluxay);
        material.Set("_Width", width);
        material.Set("_LoopTime", loopTime);
        material.Set("_Angle", (float)angle);
        material.Set("_FlashColor", color);
        return material;
    }

    /// <summary>Lets the picture crumble from now on.</summary>
    /// <param name="burns">Whether its edges glow like embers, or turn to light.</param>
    public static Material? MakeDissolve(bool burns)
    {
        if (BuiltIn.Load<Material>(burns ? "shader/game/UI/UI-DisappearM" : "shader/game/UI/UI-DisappearY") is not { } original)
            return null;
        var material = new Material(original);
        material.Set("_StartTime", (float)Time.Now);
        return material;
    }

    /// <summary>A shader that is loaded, or one that comes with the game.</summary>
    public static Shader? FindShader(string name) => Shader.Find(name) ?? BuiltIn.Load<Shader>("shader/" + name);

    private static Material Of(string shader)
    {
        if (shared.GetValueOrDefault(shader) is { IsDestroyed: false } known)
            return known;
        return shared[shader] = new Material(FindShader(shader) ?? Shader.Find("UI/Default")!, shader);
    }
}
