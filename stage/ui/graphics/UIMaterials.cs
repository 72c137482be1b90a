namespace Stage;

/// <summary>The materials that graphics without one of their own share.</summary>
internal static class UIMaterials
{
    private static Material? standard;

    public static Material Default => standard ??= new Material(Shader.Find("UI/Default") ?? new Shader("UI/Default"), "ui");
}
