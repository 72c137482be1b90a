namespace BrixEngine.Implement;

/// <summary>A part of the resource manager.</summary>
public abstract class ResComponent : BrixBaseComponent
{
    public virtual void OnLeaveScene()
    {
    }
}
