namespace BrixEngine.Implement;

/// <summary>A part of the game scene, which is told when a level is entered and left.</summary>
public abstract class BrixSceneComponent : BrixBaseComponent
{
    protected BrixScene Scene => (BrixScene)Owner!;

    public virtual void OnEnter()
    {
    }

    public virtual void OnLeave()
    {
    }
}
