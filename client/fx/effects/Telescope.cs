using Stage;

namespace BrixGame;

/// <summary>The view through a spyglass: round, and a little larger.</summary>
public sealed class Telescope() : ShaderImageEffect("Brix/ImageEffect/Telescope")
{
    /// <summary>What lies around the view. It is read once.</summary>
    public Color backgroundColor = Color.Black;

    protected override void OnDestroy() => DestroyMaterial();

    protected override Material MakeMaterial(Shader shader)
    {
        var material = new Material(shader);
        material.Set("_BackgroundColor", backgroundColor);
        return material;
    }
}
