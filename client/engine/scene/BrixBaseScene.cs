/*
 * Builds one set of scene components at construction and keeps it across levels, passing each
 * level's entry and exit on to them through two hooks that derived scenes extend by calling the
 * base.
 */
namespace BrixEngine.Implement;

/// <summary>A camera, and the components that are told when a level is entered and left.</summary>
public abstract class BrixBaseScene : ComponentObject
{
    protected BrixBaseScene()
    {
        Container = AddComponent<BrixSceneEntityContainer>();
        // Needs no property, since it works through OnEnter, OnLeave and its own Update.
        AddComponent<BrixSceneBigTerrainX>();
        RandomTile = AddComponent<BrixSceneRandomTile>();
        TransitionAreas = AddComponent<BrixSceneCameraTransitionAreaMgr>();
    }

    public BrixCamera Camera { get; } = new();

    public BrixSceneEntityContainer Container { get; }

    protected BrixSceneRandomTile RandomTile { get; }

    protected BrixSceneCameraTransitionAreaMgr TransitionAreas { get; }

    /// <summary>
    /// BrixScene sets its part count to 1 before calling this, because a component may raise it
    /// here through ExpectDynamicPart; setting it afterwards would lose that part.
    /// </summary>
    public virtual void OnEnter()
    {
        foreach (var component in GetComponents<BrixSceneComponent>())
            component.OnEnter();
    }

    public virtual void OnLeave()
    {
        foreach (var component in GetComponents<BrixSceneComponent>())
            component.OnLeave();
    }
}
