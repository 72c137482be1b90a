namespace BrixEngine.Implement;

/// <summary>A part of the resource manager.</summary>
public abstract class ResComponent : BrixBaseComponent
{
    /// <summary>The owner.</summary>
    public ResourceMgr ResourceMgr => (ResourceMgr)Owner!;

    public virtual void OnLeaveScene()
    {
    }
}
