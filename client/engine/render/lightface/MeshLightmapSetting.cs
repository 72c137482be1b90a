using System.Numerics;
using Stage;

namespace BrixEngine;

/// <summary>Keeps a renderer's place in the lightmaps with its template, so that what is loaded later finds back to it.</summary>
public sealed class MeshLightmapSetting : Component
{
    /// <summary>Counted from the first lightmap of the part that the renderer belongs to.</summary>
    public int lightmapIndex;

    public Vector4 lightmapScaleOffset;

    /// <summary>Whether the slot is restored too.</summary>
    public bool loadIndex = true;

    public void SaveSettings()
    {
        if (Get<Renderer>() is { } renderer)
            (lightmapIndex, lightmapScaleOffset) = (renderer.LightmapIndex, renderer.LightmapScaleOffset);
    }

    /// <param name="indexOffset">The slot of the part's first lightmap.</param>
    public void LoadSettings(int indexOffset)
    {
        if (Get<Renderer>() is not { } renderer)
            return;

        if (loadIndex)
            renderer.LightmapIndex = indexOffset + lightmapIndex;

        renderer.LightmapScaleOffset = lightmapScaleOffset;
    }

    protected override void OnCreate()
    {
        if (!SceneObject.IsStatic)
            LoadSettings(0);
    }
}
