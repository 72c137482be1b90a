namespace BrixEngine;

/// <summary>How time runs along a camera curve.</summary>
public enum MotionType
{
    once,
    loop,
    pingpong,

    /// <summary>There and back, one time.</summary>
    oncepingpong,
}
