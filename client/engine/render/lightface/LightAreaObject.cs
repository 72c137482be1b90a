using BrixGame;
using Stage;

namespace BrixEngine;

/// <summary>Takes on the colour of the light area that it is handed, until it has left it. Whatever shares its materials changes with it.</summary>
[ForScripts]
public sealed class LightAreaObject : Behaviour
{
    private const float FirstCheck = 0.5f, CheckInterval = 0.02f;

    private static readonly int colorId = ShaderProperty.Number("_LColor");

    /// <summary>All that it has coloured: its renderers may be given other materials while it is in an area.</summary>
    private readonly HashSet<Material> painted = [];

    /// <summary>Its own colour, outside of all areas.</summary>
    private Color mLightColor = Color.Clear;
    private List<Renderer> mRendererArray = [];
    private LightArea? mLightArea;

    [NoTemplate]
    public LightArea? LightArea
    {
        get => mLightArea;
        set
        {
            mLightArea = value;
            SetAreaLight();
        }
    }

    /// <summary>The scene's terrain, as it was found at the start.</summary>
    public TerrainBehaviour? Terrain { get; private set; }

    public void SetAreaLight() => Paint(mLightArea?.mLightColor ?? mLightColor);

    public void ResetColor()
    {
        Paint(mLightColor);
        painted.Clear();
    }

    protected override void OnStart()
    {
        mRendererArray = SceneObject.GetAllInChildren<Renderer>();
        foreach (var renderer in mRendererArray)
        {
            if (Array.Find(renderer.SharedMaterials, TakesLight) is { } material)
                mLightColor = material.GetColor(colorId);
        }

        Terrain = SceneObject.FindAll<TerrainBehaviour>().FirstOrDefault();
        CallLater(LeaveArea, FirstCheck, CheckInterval);
    }

    protected override void OnDestroy()
    {
        // The materials live on: others share them, or they go back into a pool.
        if (mLightArea is not null)
            ResetColor();

        (Terrain, mLightArea) = (null, null);
    }

    private static bool TakesLight(Material material) => material && material.Has(colorId);

    private void LeaveArea()
    {
        if (mLightArea is null || (mLightArea && mLightArea.IsInArea(Transform.Position)))
            return;

        mLightArea = null;
        ResetColor();
    }

    private void Paint(Color color)
    {
        painted.UnionWith(mRendererArray.SelectMany(static renderer => renderer.SharedMaterials));
        foreach (var material in painted.Where(TakesLight))
            material.Set(colorId, color);
    }
}
