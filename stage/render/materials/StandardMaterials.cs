namespace Stage;

/// <summary>What renderers use until they are given a material. Shared by all: change none of their values.</summary>
public static class StandardMaterials
{
    public static Material Sprite { get; } = new(Shader.Find("Sprites/Default")!, "sprite");

    public static Material UI { get; } = new(Shader.Find("UI/Default")!, "ui");

    public static Material Lit { get; } = new(Shader.Find("Models/Lit")!, "lit");

    public static Material Unlit { get; } = new(Shader.Find("Unlit/Color")!, "unlit");

    public static Material Copy { get; } = new(Shader.Find("Hidden/Copy")!, "copy");

    internal static Material Sky { get; } = new(Shader.Find("Hidden/Sky")!, "sky");
}
