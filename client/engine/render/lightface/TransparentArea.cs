using System.Numerics;
using BrixGame;
using Stage;

namespace BrixEngine;

/// <summary>An endlessly high box. While the hero stands in it, one sees through all that hangs below its object: a roof, a crown, a wall.</summary>
[ForScripts]
public sealed class TransparentArea : Behaviour
{
    /// <summary>The middle of the box, from the object's place.</summary>
    public Vector3 offset;

    public Vector3 size;

    private readonly Dictionary<Renderer, Material[]> mOldMatDic = [];
    private readonly Dictionary<Renderer, Material[]> mNewMatDic = [];
    private bool isTransparent;
    private Material? mMaterial;

    public void UpdateTransparent(Transform? hero)
    {
        if (!hero)
            return;

        if (IsInArea(hero!.Position))
            ToTransparent();
        else
            ToSolid();
    }

    public bool IsInArea(Vector3 position)
    {
        var away = Vector3.Abs(Transform.Position + offset - position);
        return away.X < size.X / 2 && away.Z < size.Z / 2;
    }

    public void ToTransparent()
    {
        if (isTransparent || mNewMatDic.Count == 0)
            return;

        Show(mNewMatDic);
        isTransparent = true;
    }

    public void ToSolid()
    {
        if (!isTransparent || mOldMatDic.Count == 0)
            return;

        Show(mOldMatDic);
        isTransparent = false;
    }

    protected override void OnStart()
    {
        if (Shader.Find("Brix/Lightmap Transparent") is not { } shader)
            return;

        mMaterial = new Material(shader);
        foreach (var renderer in Models())
        {
            mOldMatDic[renderer] = renderer.SharedMaterials;
            mNewMatDic[renderer] = Array.ConvertAll(renderer.SharedMaterials, InPlaceOf);
        }
    }

    protected override void OnDestroy()
    {
        ToSolid();
        foreach (var copy in mNewMatDic.Values.SelectMany(static copies => copies))
            Destroy(copy);

        Destroy(mMaterial);
    }

    private Material InPlaceOf(Material solid) => solid ? new Material(mMaterial!) { MainTexture = solid.MainTexture } : null!;

    private IEnumerable<Renderer> Models() => SceneObject.GetAllInChildren<Renderer>(includeInactive: true)
        .Where(static renderer => renderer is MeshRenderer or SkinnedMeshRenderer && renderer.SceneObject.Layer != Layers.LightFace);

    private void Show(Dictionary<Renderer, Material[]> looks)
    {
        foreach (var renderer in Models())
        {
            if (looks.TryGetValue(renderer, out var materials))
                renderer.SharedMaterials = materials;
        }
    }
}
