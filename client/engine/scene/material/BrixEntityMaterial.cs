using Stage;

namespace BrixEngine.Implement;

/// <summary>Keeps the base materials of an entity while effects are shown in their place. Effects do not stack: the last one shows.</summary>
public sealed class BrixEntityMaterial : BrixEntityComponent
{
    /// <summary>What <see cref="CurShaderName"/> is without an effect.</summary>
    public const string BaseShaderName = "Brix";

    private readonly Dictionary<string, MaterialEffect> mMatEffectDic = [];
    private readonly Dictionary<Renderer, Material[]> mNewMatDic = [];

    public bool IsOriginalshader { get; private set; } = true;

    public string CurShaderName { get; private set; } = BaseShaderName;

    private IEnumerable<Renderer> Models => Entity!.LiveRenderers.Where(TakesPart);

    /// <summary>Sets a colour of the base materials that have it: of all models, or of those on the named object.</summary>
    public void SetColor(string name, Color color, string? nodeName)
    {
        if (mNewMatDic.Count == 0)
            ChangeSharedMaterials();

        foreach (var (renderer, materials) in mNewMatDic)
        {
            if (!string.IsNullOrEmpty(nodeName) && renderer.Name != nodeName)
                continue;

            foreach (var material in materials.Where(material => material && material.Has(name)))
                material.Set(name, color);
        }
    }

    /// <summary>Takes what the models show now as their base materials.</summary>
    public void ChangeSharedMaterials()
    {
        foreach (var renderer in Models)
            mNewMatDic[renderer] = Shown(renderer);
    }

    /// <summary>Takes in models that have appeared since, and makes the materials of the named effects for them.</summary>
    public void UpdateSharedMaterials(string[] names)
    {
        if (Entity is not { IsLoaded: true } entity)
            return;

        // First, so that the entity still sees the shared materials of the newcomers.
        entity.UpdateRenderers();
        foreach (var renderer in entity.SceneObject.GetAllInChildren<Renderer>(includeInactive: true).Where(TakesPart))
            mNewMatDic.TryAdd(renderer, Shown(renderer));

        foreach (var name in names)
            mMatEffectDic.GetValueOrDefault(name)?.UpdateNewMatDic();
    }

    public void RecoverMaterial()
    {
        if (mNewMatDic.Count == 0 || Entity!.ResStatus != ResStatus.OK)
            return;

        (IsOriginalshader, CurShaderName) = (true, BaseShaderName);
        foreach (var renderer in Models.Where(mNewMatDic.ContainsKey))
            Show(renderer, mNewMatDic[renderer]);
    }

    /// <summary>Shows the effect. One of that name that exists already only gets the new values.</summary>
    public void ReplaceShader(MaterialEffectInfo info)
    {
        if (Entity!.ResStatus != ResStatus.OK)
            return;

        if (mNewMatDic.Count == 0)
            ChangeSharedMaterials();

        (IsOriginalshader, CurShaderName) = (false, info.shaderName);
        var isKnown = mMatEffectDic.TryGetValue(info.name, out var effect);
        mMatEffectDic[info.name] = effect ??= new MaterialEffect(info, Entity);
        effect.mInfo = info;
        effect.ReplaceMaterial(updateInfo: isKnown);
    }

    public void StopShader(string name, bool destory)
    {
        if (!mMatEffectDic.TryGetValue(name, out var effect))
            return;

        RecoverMaterial();
        if (!destory)
            return;

        effect.DestoryMaterial();
        mMatEffectDic.Remove(name);
    }

    public void OriginalShader() => RecoverMaterial();

    /// <summary>Forgets the base materials and destroys the effects.</summary>
    public void ClearEffect()
    {
        mNewMatDic.Clear();
        foreach (var effect in mMatEffectDic.Values)
            effect.DestoryMaterial();

        mMatEffectDic.Clear();
    }

    public override void OnDestroy()
    {
        foreach (var material in mNewMatDic.Values.SelectMany(materials => materials))
            StageObject.Destroy(material);

        ClearEffect();
    }

    public override void OnDisabled() => RecoverMaterial();

    internal static bool TakesPart(Renderer renderer) => renderer is MeshRenderer or SkinnedMeshRenderer && renderer.SceneObject.Layer != LayerDef.Effect;

    internal Material[] BaseOf(Renderer renderer) => mNewMatDic.GetValueOrDefault(renderer) ?? Shown(renderer);

    internal void Show(Renderer renderer, Material[] materials) => renderer.Materials = [.. materials, .. Entity!.AddedMaterials(renderer)];

    internal bool IsBase(Material material) => mNewMatDic.Values.Any(materials => materials.Contains(material));

    private Material[] Shown(Renderer renderer) => Array.FindAll(renderer.Materials, material => !Entity!.AddedMaterials(renderer).Contains(material));
}
