namespace Stage;

/// <summary>What the graphics card may forget: collected here, freed by the renderer on its next frame.</summary>
internal static class GpuBin
{
    public static readonly List<Texture> Textures = [];
    public static readonly List<Mesh> Meshes = [];

    public static void Texture(Texture texture)
    {
        if (texture.GpuId != 0)
            Textures.Add(texture);
    }

    public static void Mesh(Mesh mesh)
    {
        if (mesh.GpuId != 0)
            Meshes.Add(mesh);
    }
}
