namespace BrixEngine.Implement;

/// <summary>A part of the camera that outlives scenes.</summary>
public abstract class BrixCameraComponent : BrixBaseComponent
{
    public BrixCamera? BrixCamera => Owner as BrixCamera;

    /// <summary>The camera of another scene has been taken over.</summary>
    public virtual void EnterScene()
    {
    }
}
