using BrixGame;
using Stage;

namespace BrixEngine;

/// <summary>A scene's lightmaps and the slot of the first, as a note for its scripts.</summary>
[ForScripts]
public sealed class SceneLightmapSetting : Component
{
    public Texture[] lightmapDateArray = [];
    public int lightmapIndexOffset;

    /// <summary>Has nothing to do: a scene's <see cref="SceneLightmaps"/> installs its lightmaps.</summary>
    public void LightmapSetting()
    {
    }
}
