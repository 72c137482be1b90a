namespace BrixEngine.Implement;

/// <summary>The way of one value of the engine rig to its goal.</summary>
public struct TransitionParam<T>
{
    public T srcValue;
    public T dstValue;

    /// <summary>In game time.</summary>
    public double beginTime;

    /// <summary>0 while no transition runs.</summary>
    public float timeLong;

    public float smoothSpeed;
    public ETransitionType transitionType;
}
