using System.Numerics;
using Stage;

namespace BrixEngine;

/// <summary>Blows in gusts at the loose bones of its figure.</summary>
public sealed class RandomWind : Behaviour
{
    private const float Strength = 0.005f;

    /// <summary>Where it blows; a longer vector is a stronger wind.</summary>
    public Vector3 windDir = -Vector3.UnitX;

    public bool isChecked = true;

    private SpringBone?[] motionBones = [];

    public void FrameUpdate(float time)
    {
        var force = isChecked ? windDir * Noise.At(time, 0) * Strength : Vector3.Zero;
        foreach (var bone in motionBones)
            bone?.Force = force;
    }

    protected override void OnStart() => motionBones = Get<SpringManager>()?.motionBones ?? [];

    protected override void OnUpdate() => FrameUpdate((float)Time.Now);
}
