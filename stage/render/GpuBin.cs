using System.Collections.Concurrent;

namespace Stage;

/// <summary>What the graphics card may forget: collected here from any thread, freed by the renderer on its next frame.</summary>
internal static class GpuBin
{
    public static readonly ConcurrentQueue<Texture> Textures = [];
    public static readonly ConcurrentQueue<Mesh> Meshes = [];
    public static readonly ConcurrentQueue<GlProgram> Programs = [];

    public static void Texture(Texture texture)
    {
        if (texture.GpuId != 0)
            Textures.Enqueue(texture);
    }

    public static void Mesh(Mesh mesh)
    {
        if (mesh.GpuId != 0)
            Meshes.Enqueue(mesh);
    }
}
