using System.Numerics;
using Stage;

namespace BrixEngine;

/// <summary>The loose end of a bone, such as the tip of a braid: its object hangs on the bone, and the bone swings after it.</summary>
public sealed class SpringBone : Component
{
    /// <summary>The swing goes in steps of this length, so that it is the same at every frame rate.</summary>
    private const float StepSeconds = 1 / 60f;

    /// <summary>The share of the way back to rest that a step pulls, and the share of the speed that it loses.</summary>
    public float stiffness = 0.06f, drag = 0.12f;

    /// <summary>The tip keeps this far outside of <see cref="colliders"/>, whether they are switched on or not.</summary>
    public float radius = 0.04f;

    public SphereCollider[] colliders = [];

    private Quaternion rest;
    private Vector3 tip, lastTip;
    private float pending;
    private bool hasBegun;

    /// <summary>What pushes the tip from outside, in units a step.</summary>
    [NoTemplate]
    public Vector3 Force { get; set; }

    public void UpdateSpring(float deltaTime)
    {
        var bone = Transform.Parent!;
        bone.LocalRotation = rest;
        var (pivot, atRest) = (bone.Position, Transform.Position);
        if (!hasBegun)
            (tip, lastTip, hasBegun) = (atRest, atRest, true);

        var length = Vector3.Distance(pivot, atRest);
        for (pending += deltaTime; pending >= StepSeconds; pending -= StepSeconds)
        {
            var next = tip + (tip - lastTip) * (1 - drag) + (atRest - tip) * stiffness + Force;
            (lastTip, tip) = (tip, pivot + (KeepOutside(next) - pivot).Unit() * length);
        }

        bone.Rotation = Rotations.FromTo(atRest - pivot, tip - pivot) * bone.Rotation;
    }

    protected override void OnCreate() => rest = Transform.Parent!.LocalRotation;

    protected override void OnEnable() => hasBegun = false;

    private Vector3 KeepOutside(Vector3 point)
    {
        foreach (var ball in colliders)
        {
            var centre = ball.Transform.ToWorldPoint(ball.Center);
            var least = radius + ball.Radius * ball.Transform.WorldScale.X;
            if (Vector3.Distance(point, centre) < least)
                point = centre + (point - centre).Unit() * least;
        }

        return point;
    }
}
