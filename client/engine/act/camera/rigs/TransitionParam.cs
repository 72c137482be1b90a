using Stage;

namespace BrixEngine;

/// <summary>The way of one value of the scene rig to its goal.</summary>
[TemplateRecord]
public struct TransitionParam
{
    /// <summary>The goal; angles in radians.</summary>
    public float value;

    /// <summary>Seconds before the value starts to move.</summary>
    public float beginTime;

    public float timeLong;

    /// <summary>Unless it is 0, the height flies to its goal like a thrown stone.</summary>
    public float acceleration;

    public float initialVelocity;

    /// <summary>The same way of moving, to another goal at another time.</summary>
    public readonly TransitionParam To(float goal, float begin, float time) => this with { value = goal, beginTime = begin, timeLong = time };
}
