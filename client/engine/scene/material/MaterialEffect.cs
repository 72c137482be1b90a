/*
 * Builds one template material from the effect's info and derives from it the materials that each
 * renderer shows. BrixEntityMaterial creates and drives the effect and, as Keeper, supplies the
 * base materials and puts the finished arrays on the renderers. The constructor prepares
 * everything through Init and UpdateNewMatDic, but nothing is visible until ReplaceMaterial. After
 * DestoryMaterial the template is gone and no further copies are made.
 */
using Stage;

namespace BrixEngine.Implement;

/// <summary>The materials of one effect on one entity: a copy for every base material that it hides.</summary>
public sealed class MaterialEffect
{
    /// <summary>
    /// Same length and order as the base materials. Slots that the effect leaves alone hold the
    /// base material itself.
    /// </summary>
    private readonly Dictionary<Renderer, Material[]> mNewMatDic = [];
    /// <summary>
    /// Only what InPlaceOf created, so that destroying the effect spares base materials that are
    /// also in mNewMatDic.
    /// </summary>
    private readonly List<Material> copies = [];
    private readonly Entity mEntity;
    /// <summary>
    /// Null when the shader was not found; the effect then has no materials and shows nothing.
    /// </summary>
    private Material? mMaterial;

    public MaterialEffect(MaterialEffectInfo info, Entity entity)
    {
        (mInfo, mEntity, Keeper) = (info, entity, ComponentObject.Add<BrixEntityMaterial>(entity));
        // Reads mInfo and Keeper, so both must be set by now.
        Init();
    }

    public MaterialEffectInfo mInfo { get; set; }

    /// <summary>A component that ends with the effect.</summary>
    public Component? mBehaviour { get; set; }

    private BrixEntityMaterial Keeper { get; }

    /// <summary>Writes the effect's values, but for its plain textures.</summary>
    public void UpdateMaterialParamDic(Material material)
    {
        foreach (var (name, color) in mInfo.materialColorParamDic ?? [])
            material.Set(name, color);

        foreach (var (name, cube) in mInfo.materialCubeMapParamDic ?? [])
            material.Set(name, cube);

        foreach (var (name, vector) in mInfo.materialVectorParamDic ?? [])
            material.Set(name, vector);

        foreach (var (name, number) in mInfo.materialFloatParamDic ?? [])
            material.Set(name, number);

        foreach (var (name, number) in mInfo.materialIntParamDic ?? [])
            material.Set(name, number);
    }

    /// <summary>Shows the effect; if asked to, with the values that <see cref="mInfo"/> has now.</summary>
    public void ReplaceMaterial(bool updateInfo)
    {
        foreach (var renderer in mEntity.LiveRenderers.Where(BrixEntityMaterial.TakesPart))
        {
            // Renderers that appeared after the last UpdateNewMatDic have no entry and keep their
            // look.
            if (renderer.SceneObject.Layer is LayerDef.FakeShadow or LayerDef.Shadow_Light_Face or LayerDef.LIGHT_FACE || !mNewMatDic.TryGetValue(renderer, out var materials))
                continue;

            // A first showing needs no update, as the copies come from a template that already has
            // the values.
            foreach (var material in materials.Where(material => updateInfo && material))
                UpdateMaterialParamDic(material);

            Keeper.Show(renderer, materials);
        }
    }

    /// <summary>
    /// StopShader puts the base materials back before it calls this, so the renderers no longer
    /// show the copies.
    /// </summary>
    public void DestoryMaterial()
    {
        // An effect that was made the base look lives on in those materials.
        foreach (var copy in copies.Where(copy => !Keeper.IsBase(copy)))
            StageObject.Destroy(copy);

        StageObject.Destroy(mMaterial);
        StageObject.Destroy(mBehaviour);
        copies.Clear();
        mNewMatDic.Clear();
        mMaterial = null;
    }

    /// <summary>Makes the materials for renderers that have none yet.</summary>
    public void UpdateNewMatDic()
    {
        if (mMaterial is null)
            return;

        foreach (var renderer in mEntity.LiveRenderers.Where(BrixEntityMaterial.TakesPart))
        {
            // Renderers with an entry are skipped, so repeated calls make no second set of copies.
            if (!mNewMatDic.ContainsKey(renderer))
                mNewMatDic[renderer] = Array.ConvertAll(Keeper.BaseOf(renderer), InPlaceOf);
        }
    }

    private void Init()
    {
        if (Shader.Find(mInfo.shaderName ?? "") is not { } shader)
        {
            Logger.GetFile(LogFile.Res).LogWarning("can not find shader render " + mInfo.shaderName);
            return;
        }

        mMaterial = new Material(shader, mInfo.name);
        UpdateMaterialParamDic(mMaterial);
        // Runs only here: textures in a later mInfo do not reach existing copies. A name with
        // neither a given nor a replacement texture is left unset.
        foreach (var (name, given) in mInfo.materialTextureParamDic ?? [])
        {
            if ((given ? given : MaterialEffectInfo.ReplaceTextureDic.GetValueOrDefault(name)) is { } texture)
                mMaterial.Set(name, texture);
        }

        // Has to be last, since the copies take over the template's values as they are now.
        UpdateNewMatDic();
    }

    private Material InPlaceOf(Material original)
    {
        // An empty slot stays empty. With the source shader "Brix", a material of another shader
        // is returned as it is; without a source shader each material gets a copy.
        if (!original || (!string.IsNullOrEmpty(mInfo.sourceShaderName) && mInfo.sourceShaderName != original.Shader.Name))
            return original;

        var copy = new Material(mMaterial!) { MainTexture = original.MainTexture };
        // Properties taken from the original overwrite the template's values, so they win over the
        // info when the copy is made.
        foreach (var name in Known(mInfo.materialCopyTextureParamDic))
            copy.Set(name, original.GetTexture(name));

        foreach (var name in Known(mInfo.materialCopyColorParamDic))
            copy.Set(name, original.GetColor(name));

        // Integer properties are read and written as floats too.
        foreach (var name in Known(mInfo.materialCopyFloatParamDic).Concat(Known(mInfo.materialCopyIntParamDic)))
            copy.Set(name, original.GetFloat(name));

        copies.Add(copy);
        return copy;

        IEnumerable<string> Known(List<string>? names) => names?.Where(original.Has) ?? [];
    }
}
