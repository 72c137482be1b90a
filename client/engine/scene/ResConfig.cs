using Stage;

namespace BrixEngine;

/// <summary>On a template: how long its instances live, and whether it may go when a scene is left.</summary>
public class ResConfig : Behaviour
{
    /// <summary>How templates get the assets that they name.</summary>
    public static Action<string, Action<string, StageObject?>, LoadPriority>? GotAssetAction;

    /// <summary>Whether the template may be taken out of memory when a scene is left.</summary>
    public bool ReleaseOnLevelLoaded = true;
}
