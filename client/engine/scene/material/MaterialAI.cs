/*
 * Changes the materials of single renderers in a way that can be taken back. AddEffect,
 * ReplaceEffect and SetMaterialPropertyValue first call registerMaterials, which notes two arrays
 * of equal length: the renderer's own materials, which get changed, and reference materials that
 * hold the old look. Replacing goes through generateEffect and stopping through recovertEffect;
 * both get their slots from ShowOwnMaterials, which picks them by the shader of the reference.
 * Added effects take a pooled material and sit behind the noted slots, and the counting and
 * slicing here depend on that order.
 */
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Stage;

namespace BrixEngine;

/// <summary>
/// The material effects of one actor, renderer by renderer. An added effect is one more material; replaced effects
/// exchange the shader of those that are there, and form a stack of which the top one shows.
/// </summary>
public sealed class MaterialAI
{
    /// <summary>
    /// The reference looks, index for index with mOriginalInstanceMaterialEffectDic; both entries
    /// are written and removed together.
    /// </summary>
    private readonly Dictionary<Renderer, Material[]> mOriginalShareMaterialEffectDic = [];
    private readonly Dictionary<Renderer, Material[]> mOriginalInstanceMaterialEffectDic = [];
    /// <summary>
    /// The last entry of a list is the top of the stack. A list that runs empty is removed, so an
    /// entry means that a replacing effect is active.
    /// </summary>
    private readonly Dictionary<Renderer, List<MaterialInfo>> mReplaceMaterialEffectDic = [];
    private readonly Dictionary<Renderer, Dictionary<string, Material>> mAddMaterialEffectDic = [];
    /// <summary>
    /// Materials of added effects while they are in use; RemoveEffect moves them to
    /// mUnusedTempMatQue for a later AddEffect.
    /// </summary>
    private readonly List<Material> mUsingTempMatList = [];
    private readonly Queue<Material> mUnusedTempMatQue = [];

    /// <summary>Finds a renderer's own materials under the effect that its entity wears.</summary>
    internal Func<Renderer, Material[]?>? FindBase { get; init; }

    public bool AddEffect(Renderer? renderer, MaterialInfo info)
    {
        // An added effect of the same name makes this false: it has to be removed before it can be
        // added with other values. FindShader comes last, so its warning is logged only for
        // requests that are otherwise acceptable.
        if (!IsModel(renderer) || string.IsNullOrEmpty(info.name) || inviliadEffect(renderer, info.name) || FindShader(info) is not { } shader)
            return false;

        registerMaterials(renderer);
        var material = getTempMaterial(shader);
        initializeMatBaseOnEffect(material, info);
        // Goes to the end, because registerMaterials takes the slots in front of the added ones as
        // the renderer's own.
        renderer.Materials = [.. renderer.Materials, material];
        mAddMaterialEffectDic.TryAdd(renderer, []);
        mAddMaterialEffectDic[renderer][info.name] = material;
        return true;
    }

    public bool RemoveEffect(Renderer? renderer, MaterialInfo info)
    {
        // Here inviliadEffect has to be true: it guarantees the dictionary entry and the material
        // that the next steps use.
        if (!IsModel(renderer) || string.IsNullOrEmpty(info.newShaderName) || !inviliadEffect(renderer, info.name))
            return false;

        mAddMaterialEffectDic[renderer].Remove(info.name, out var material);
        renderer.Materials = Array.FindAll(renderer.Materials, other => other != material);
        mUsingTempMatList.Remove(material!);
        mUnusedTempMatQue.Enqueue(material!);
        return true;
    }

    /// <summary>False when no material has the effect's source shader.</summary>
    public bool ReplaceEffect(Renderer? renderer, MaterialInfo info)
    {
        if (!IsModel(renderer) || string.IsNullOrEmpty(info.name) || inviliadEffect(renderer, info.name))
            return false;

        registerMaterials(renderer);
        // Comes before the stack is touched, so that an effect without a shader or a matching slot
        // leaves no entry there.
        if (!generateEffect(renderer, info))
            return false;

        mReplaceMaterialEffectDic.TryAdd(renderer, []);
        var stack = mReplaceMaterialEffectDic[renderer];
        // A known name moves to the top with its new values: A, B becomes B, A when A is replaced
        // again.
        stack.RemoveAll(other => other.name == info.name);
        stack.Add(info);
        return true;
    }

    public bool StopEffect(Renderer? renderer, string name)
    {
        if (!IsModel(renderer) || string.IsNullOrEmpty(name) || inviliadEffect(renderer, name) || !mReplaceMaterialEffectDic.TryGetValue(renderer, out var stack))
            return false;

        var at = stack.FindIndex(effect => effect.name == name);
        // A name that is missing from an existing stack counts as stopped, whereas a renderer
        // without a stack gives false.
        if (at < 0)
            return true;

        var stopped = stack[at];
        stack.RemoveAt(at);
        // No other effect would ever give these materials their shader back.
        if (!stack.Exists(effect => effect.sourceShaderName == stopped.sourceShaderName))
            recovertEffect(renderer, stopped.sourceShaderName);

        // After the removal, the index equals the count only if the top was stopped. Of A, B, C,
        // stopping C gives 2 and 2, so B is applied again; stopping A gives 0 and 2, and nothing
        // is applied.
        if (stack.Count == 0)
            mReplaceMaterialEffectDic.Remove(renderer);
        else if (at == stack.Count)
            generateEffect(renderer, stack[^1]);

        return true;
    }

    public bool StopAllEffect(Renderer? renderer)
    {
        if (!IsModel(renderer) || !mReplaceMaterialEffectDic.Remove(renderer, out var stack))
            return false;

        // Once for each source shader, since several effects may have exchanged the same one.
        // Added effects stay.
        foreach (var source in stack.Select(effect => effect.sourceShaderName).Distinct())
            recovertEffect(renderer, source);

        return true;
    }

    /// <summary>Sets the property on all of the renderer's materials that have it.</summary>
    public bool SetMaterialPropertyValue(Renderer? renderer, string name, object value)
    {
        if (!IsModel(renderer) || string.IsNullOrEmpty(name))
            return false;

        // Has to come before the values change, or the reference would take the new ones for the
        // old look.
        registerMaterials(renderer);
        foreach (var material in renderer.Materials.Where(material => material))
            SetValue(material, name, value);

        return true;
    }

    public void ReleaseTempMaterials()
    {
        // Takes the materials that added effects still use as well as the idle ones.
        foreach (var material in mUnusedTempMatQue.Concat(mUsingTempMatList))
            StageObject.Destroy(material);

        mUnusedTempMatQue.Clear();
        mUsingTempMatList.Clear();
    }

    /// <summary>Forgets the renderer and destroys its own materials: it needs its shared ones back.</summary>
    public void ReleaseWithRender(Renderer renderer)
    {
        // Null if the renderer was never noted. Materials of its added effects are not destroyed
        // here; they stay in mUsingTempMatList until ReleaseTempMaterials.
        mOriginalInstanceMaterialEffectDic.Remove(renderer, out var own);
        foreach (var material in own ?? [])
            StageObject.Destroy(material);

        mOriginalShareMaterialEffectDic.Remove(renderer);
        mReplaceMaterialEffectDic.Remove(renderer);
        mAddMaterialEffectDic.Remove(renderer);
    }

    internal IEnumerable<Material> AddedMaterials(Renderer renderer) => mAddMaterialEffectDic.GetValueOrDefault(renderer)?.Values ?? Enumerable.Empty<Material>();

    /// <summary>
    /// Null fails the type test. The check for destruction covers both types, because "or" belongs
    /// to the pattern and binds before "&amp;&amp;".
    /// </summary>
    private static bool IsModel([NotNullWhen(true)] Renderer? renderer) => renderer is MeshRenderer or SkinnedMeshRenderer && !renderer.IsDestroyed;

    private static Shader? FindShader(MaterialInfo info)
    {
        var shader = Shader.Find(info.newShaderName ?? "");
        if (shader is null)
            Log.Warn($"the effect {info.name} has no shader \"{info.newShaderName}\"");

        return shader;
    }

    private static void initializeMatBaseOnEffect(Material material, MaterialInfo info)
    {
        // Names and values pair up by index. With 3 names and 2 values nothing is written, rather
        // than a part; a missing list counts as a mismatch too.
        if (info.properties is null || info.values?.Count != info.properties.Count)
            return;

        for (var i = 0; i < info.properties.Count; i++)
            SetValue(material, info.properties[i], info.values[i]);
    }

    private static void SetValue(Material material, string property, object value)
    {
        if (!material.Has(property))
            return;

        // The runtime type picks the overload, without conversion: a double or a null matches no
        // case and is ignored silently.
        switch (value)
        {
            case float number:
                material.Set(property, number);
                break;
            case int number:
                material.Set(property, number);
                break;
            case Color color:
                material.Set(property, color);
                break;
            case Vector4 vector:
                material.Set(property, vector);
                break;
            case Matrix4x4 matrix:
                material.Set(property, matrix);
                break;
            case Texture texture:
                material.Set(property, texture);
                break;
        }
    }

    /// <summary>Notes the renderer's shared materials and its own: once, unless they have been destroyed since.</summary>
    private void registerMaterials(Renderer renderer)
    {
        // Added materials are at the end, so 3 shared materials with 1 added effect leave the
        // first 2 slots. In the next test an empty slot counts as intact, while a single destroyed
        // material has the whole renderer noted anew.
        var count = renderer.SharedMaterials.Length - AddedMaterials(renderer).Count();
        if (count <= 0 || mOriginalInstanceMaterialEffectDic.GetValueOrDefault(renderer)?.All(material => material is not { IsDestroyed: true }) == true)
            return;

        var shared = renderer.SharedMaterials[..count];
        var own = renderer.Materials[..count];
        // While an entity effect hides the base materials, those are noted instead of the visible
        // ones. The spread makes a second array, because the loop below overwrites entries of
        // shared while own must keep its materials.
        if (FindBase?.Invoke(renderer) is { } hidden && !hidden.SequenceEqual(own))
            (shared, own) = ([.. hidden], hidden);

        for (var i = 0; i < shared.Length; i++)
        {
            // A renderer that had materials of its own already has no others: a copy remembers how they looked.
            if (shared[i] && shared[i] == own[i])
                shared[i] = new Material(own[i]);
        }

        mOriginalShareMaterialEffectDic[renderer] = shared;
        mOriginalInstanceMaterialEffectDic[renderer] = own;
    }

    /// <summary>A material out of the pool keeps the values of its last use.</summary>
    private Material getTempMaterial(Shader shader)
    {
        var material = mUnusedTempMatQue.TryDequeue(out var idle) ? idle : new Material(shader);
        // Needed for an idle material, which still has the shader of its last effect.
        material.Shader = shader;
        mUsingTempMatList.Add(material);
        return material;
    }

    /// <summary>Whether the renderer has an added effect of that name.</summary>
    private bool inviliadEffect(Renderer renderer, [NotNullWhen(true)] string? name) =>
        name is not null && mAddMaterialEffectDic.GetValueOrDefault(renderer)?.ContainsKey(name) == true;

    private bool generateEffect(Renderer renderer, MaterialInfo info)
    {
        if (FindShader(info) is not { } shader)
            return false;

        // The slots are found by the noted shader, not the present one, so a slot that another
        // effect has already changed is found again.
        var slots = ShowOwnMaterials(renderer, info.sourceShaderName);
        foreach (var (own, _) in slots)
        {
            own.Shader = shader;
            initializeMatBaseOnEffect(own, info);
        }

        return slots.Count > 0;
    }

    private void recovertEffect(Renderer renderer, string? sourceShaderName)
    {
        // Values written by SetMaterialPropertyValue since the noting are overwritten in these
        // slots too.
        foreach (var (own, shared) in ShowOwnMaterials(renderer, sourceShaderName))
        {
            own.Shader = shared.Shader;
            own.CopyValues(shared);
        }
    }

    /// <summary>Gives the renderer its noted materials, with the added effects behind them, and answers with those that began with the shader. Without any it changes nothing.</summary>
    private List<(Material Own, Material Shared)> ShowOwnMaterials(Renderer renderer, string? shaderName)
    {
        if (!mOriginalShareMaterialEffectDic.TryGetValue(renderer, out var shared))
            return [];

        var own = mOriginalInstanceMaterialEffectDic[renderer];
        List<(Material Own, Material Shared)> slots = [.. own.Zip(shared).Where(slot => slot.Second && slot.Second.Shader.Name == shaderName)];
        // Keeps what lies behind the noted slots: with 2 own materials and 3 on the renderer, the
        // third is carried over.
        if (slots.Count > 0)
            renderer.Materials = [.. own, .. renderer.Materials.Skip(own.Length)];

        return slots;
    }
}
