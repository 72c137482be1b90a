using Stage;

namespace BrixEngine;

/// <summary>The root of the engine's services.</summary>
public class BrixRootCore : Behaviour
{
    /// <summary>The door to all packaged content.</summary>
    public static IProjectResource ResMgr { get => field ?? ResMgrImp; internal set; }

    public static ProjectResource ResMgrImp { get; internal set; } = null!;
}
