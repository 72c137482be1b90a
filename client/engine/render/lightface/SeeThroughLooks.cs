using System.Numerics;
using Stage;

namespace BrixEngine;

/// <summary>Two sets of materials for the models below an object: their own, and transparent ones. What the transparent areas have in common.</summary>
internal sealed class SeeThroughLooks(SceneObject root)
{
    private readonly Dictionary<Renderer, Material[]> mOldMatDic = [];
    private readonly Dictionary<Renderer, Material[]> mNewMatDic = [];
    private readonly List<Material> copies = [];

    public bool IsTransparent { get; private set; }

    /// <summary>All the transparent materials.</summary>
    public List<Material> Copies => copies;

    /// <summary>Whether a place is in an endlessly high box.</summary>
    public static bool IsInBox(Vector3 middle, Vector3 size, Vector3 position)
    {
        var away = Vector3.Abs(middle - position);
        return away.X < size.X / 2 && away.Z < size.Z / 2;
    }

    /// <summary>Makes the transparent set for the models that there are now.</summary>
    public void Prepare(Shader shader)
    {
        foreach (var renderer in Models())
        {
            mOldMatDic[renderer] = renderer.SharedMaterials;
            mNewMatDic[renderer] = Array.ConvertAll(renderer.SharedMaterials, solid => solid ? new Material(shader) { MainTexture = solid.MainTexture } : null!);
            copies.AddRange(mNewMatDic[renderer].OfType<Material>());
        }
    }

    public void Show(bool transparent)
    {
        var looks = transparent ? mNewMatDic : mOldMatDic;
        if (transparent == IsTransparent || looks.Count == 0)
            return;

        foreach (var renderer in Models())
        {
            if (looks.TryGetValue(renderer, out var materials))
                renderer.SharedMaterials = materials;
        }

        IsTransparent = transparent;
    }

    public void Release()
    {
        Show(transparent: false);
        foreach (var copy in copies)
            StageObject.Destroy(copy);
    }

    private IEnumerable<Renderer> Models() => root.GetAllInChildren<Renderer>(includeInactive: true)
        .Where(static renderer => renderer is MeshRenderer or SkinnedMeshRenderer && renderer.SceneObject.Layer != LayerDef.LIGHT_FACE);
}
