/*
 * Keeps how an entity is to look and applies it to its scene object and that object's renderers.
 * Visibility, layer and shadow choice stay in fields, so they can be set before loading.
 * UpdateRenderers gathers the renderers with their materials, and switches that go through them
 * reach nothing until it has run. Shader and colour changes go to a BrixEntityMaterial component.
 * RestoreLooks takes effects off, puts the gathered materials back and forgets the renderers.
 */
using System.Numerics;
using BrixEngine.Implement;
using Stage;

namespace BrixEngine;

// How the entity is shown: its layer, its renderers and their materials.
public partial class Entity
{
    private const string BoundLineShader = "Particles/Additive";
    private const float BoundLineWidth = 0.13f;

    private bool mVisible = true;
    /// <summary>
    /// Negative means that no layer is applied and the object keeps its own.
    /// </summary>
    private int mLayer = -1;
    private CastShadows mCastShadows;
    private bool renderVisible = true;
    private Renderer[]? renderers;
    /// <summary>
    /// Runs parallel to renderers: oriMats[i] belongs to renderers[i], so both are replaced and
    /// cleared together.
    /// </summary>
    private Material[][]? oriMats;

    public Renderer[]? Renderers => renderers;

    public bool IsNoRenderer { get; set; }

    public bool Visible
    {
        get => IsLoaded ? SceneObject.ActiveSelf : mVisible;
        set
        {
            mVisible = value;
            SceneObject?.SetActive(value);
        }
    }

    public bool GlobalVisible => IsLoaded && SceneObject.ActiveInHierarchy;

    public bool RenderVisible
    {
        get => renderVisible;
        set
        {
            // Without gathered renderers the value is dropped, not kept for later; UpdateRenderers
            // starts with everything switched on.
            if (value == renderVisible || renderers is null)
                return;

            renderVisible = value;
            foreach (var renderer in LiveRenderers)
                renderer.Enabled = value;
        }
    }

    public int Layer
    {
        get => mLayer;
        set
        {
            mLayer = value;
            ApplyLayer();
        }
    }

    public CastShadows CastShadows
    {
        get => mCastShadows;
        set => SetCastShadows(value);
    }

    /// <summary>The gathered renderers that still exist.</summary>
    protected internal IEnumerable<Renderer> LiveRenderers => renderers?.Where(renderer => renderer) ?? [];

    public bool SetSortingOrder(int order)
    {
        foreach (var renderer in LiveRenderers)
            renderer.SortingOrder = order;

        return renderers is not null;
    }

    /// <summary>Gathers the active renderers anew and switches them on.</summary>
    public void UpdateRenderers()
    {
        if (!IsLoaded)
            return;

        Renderer[] found = [.. SceneObject.GetAllInChildren<Renderer>()];
        // Has to run while renderers still holds the previous gathering: OriginalMaterials finds a
        // known renderer's index there and takes the materials at that index from the old oriMats.
        oriMats = Array.ConvertAll(found, OriginalMaterials);
        (renderers, renderVisible) = (found, true);
        foreach (var renderer in found)
            renderer.Enabled = true;
    }

    public void SetColor(string name, Color color, string? nodeName = null) => Add<BrixEntityMaterial>(this).SetColor(name, color, nodeName);

    public virtual void ReplaceShader(MaterialEffectInfo info) => Add<BrixEntityMaterial>(this).ReplaceShader(info);

    /// <summary>
    /// Looks the component up without adding one, since without it there is no effect to undo.
    /// </summary>
    public virtual void OriginalShader() => GetComponent<BrixEntityMaterial>()?.OriginalShader();

    public void ReplaceOriginalShader(MaterialEffectInfo info)
    {
        var material = Add<BrixEntityMaterial>(this);
        material.ReplaceShader(info);
        material.ChangeSharedMaterials();
    }

    public virtual void StopShader(string name, bool destory) => GetComponent<BrixEntityMaterial>()?.StopShader(name, destory);

    public bool IsOriginalShader() => GetComponent<BrixEntityMaterial>()?.IsOriginalshader ?? true;

    public void UpdateSharedMaterials(string[] repalceShaderName) => Add<BrixEntityMaterial>(this).UpdateSharedMaterials(repalceShaderName);

    public string CurShaderName() => GetComponent<BrixEntityMaterial>()?.CurShaderName ?? BrixEntityMaterial.BaseShaderName;

    public virtual void ShowBoundLineRenderer(bool showLine)
    {
        if (!IsLoaded)
            return;

        // Hiding creates nothing, so line may stay null; showing reuses a line the object already
        // has and takes its points from the current bounds.
        var line = SceneObject.Get<LineRenderer>() ?? (showLine ? AddBoundLine() : null);
        line?.Enabled = showLine;
        if (showLine)
            line!.Points = AlongAllEdges(BoundInScene);
    }

    /// <summary>The materials behind the renderer's own that draw it once more, such as a shadow. They come and go whatever look it has.</summary>
    internal virtual IEnumerable<Material> AddedMaterials(Renderer renderer) => [];

    /// <summary>
    /// One unbroken line of 16 points: the ring at the low y, up one edge, the ring at the high y,
    /// then the other three upright edges. Those are reached diagonally across faces; in a unit box
    /// from (0,1,0) to (1,0,0), then up to (1,1,0).
    /// </summary>
    private static List<Vector3> AlongAllEdges(Bounds box)
    {
        var (low, high) = (box.Min, box.Max);
        var (x, y, z) = (box.Size * Vector3.UnitX, box.Size * Vector3.UnitY, box.Size * Vector3.UnitZ);
        return
        [
            low, low + x, high - y, low + z, low, low + y, high - z, high,
            high - x, low + y, low + x, high - z, high - y, high, low + z, high - x,
        ];
    }

    private LineRenderer AddBoundLine()
    {
        var line = SceneObject!.Add<LineRenderer>();
        line.Material = new Material(Shader.Find(BoundLineShader)!);
        (line.StartColor, line.EndColor) = (new Color(1, 0, 0), new Color(1, 1, 0));
        line.StartWidth = line.EndWidth = BoundLineWidth;
        return line;
    }

    /// <summary>A renderer that was gathered before may be wearing an effect by now.</summary>
    private Material[] OriginalMaterials(Renderer renderer) =>
        Array.IndexOf(renderers ?? [], renderer) is var known and >= 0 ? oriMats![known] : [.. renderer.SharedMaterials];

    private void ApplyLayer()
    {
        if (IsLoaded && mLayer >= 0)
            SceneObjectUtil.SetLayer(SceneObject, mLayer, enforceSet: false);
    }

    private void SetCastShadows(CastShadows value)
    {
        mCastShadows = value;
        // Default only notes the choice; the renderers keep the setting they have now.
        if (value == CastShadows.Default)
            return;

        foreach (var renderer in LiveRenderers)
            renderer.CastsShadow = value == CastShadows.Yes;
    }

    private void RemoveMaterialEffects()
    {
        if (GetComponent<BrixEntityMaterial>() is not { } material)
            return;

        // The component itself puts the look back, so this comes before its removal.
        material.OriginalShader();
        material.ClearEffect();
        DelComponent(material);
    }

    private void RestoreLooks()
    {
        RemoveMaterialEffects();
        // Needs the gathered renderers, as the setter ignores calls without them; hence they are
        // cleared last.
        RenderVisible = true;
        // With nothing gathered the length is null, the comparison is false and the loop is
        // skipped.
        for (var i = 0; i < renderers?.Length; i++)
        {
            // Particles that came without a material have borrowed one since, for every user to come.
            if (renderers[i] && oriMats![i].Length > 0)
                renderers[i].SharedMaterials = oriMats[i];
        }

        (renderers, oriMats) = (null, null);
    }
}
