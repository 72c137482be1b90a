/*
 * Blends what several clips do to one bone and writes the result to its transform.
 * ClipPlayer.Sample sets the order: weighted tracks are gathered layer by layer, EndLayer closes
 * each layer, Write sets the pose, WriteAdditive builds on it, and Clear empties the mixes for the
 * next sample.
 */
using System.Numerics;

namespace Stage;

/// <summary>A bone that a player's clips move.</summary>
internal sealed class BoneTarget(Transform bone)
{
    /// <summary>The pose before any clip: what additive clips build on where no other clip plays.</summary>
    private readonly Vector3 restPosition = bone.LocalPosition, restScale = bone.LocalScale;
    private readonly Quaternion restRotation = bone.LocalRotation;
    private Mix position, rotation, scale;

    public Transform Bone { get; } = bone;

    public void Add(BoneTrack track, float time, float weight)
    {
        if (track.Position is not null)
            position.Add(new Vector4(track.Position.Evaluate(time), 0), weight);
        if (track.Rotation is not null)
            rotation.AddRotation(Rotations.FromEuler(track.Rotation.Evaluate(time)), weight);
        if (track.Scale is not null)
            scale.Add(new Vector4(track.Scale.Evaluate(time), 0), weight);
    }

    public void EndLayer()
    {
        position.EndLayer();
        rotation.EndLayer();
        scale.EndLayer();
    }

    /// <summary>
    /// A part that no clip has moved is left as it is on the bone.
    /// </summary>
    public void Write()
    {
        if (position.HasValue)
            Bone.LocalPosition = position.Value.AsVector3();
        if (rotation.HasValue)
            Bone.LocalRotation = rotation.Value.AsQuaternion();
        if (scale.HasValue)
            Bone.LocalScale = scale.Value.AsVector3();
    }

    /// <summary>Adds what the track changes since its start to the pose that the other clips have written.</summary>
    public void WriteAdditive(BoneTrack track, float time, float weight)
    {
        if (track.Position is { } positions)
        {
            // Without a written value the bone still holds the last sample's sum; starting from
            // that would pile the change up frame after frame.
            var from = position.HasValue ? Bone.LocalPosition : restPosition;
            // With 2 at the clip's start, 5 now and a weight of 0.5, this adds 1.5.
            Bone.LocalPosition = from + (positions.Evaluate(time) - positions.Evaluate(0)) * weight;
            Keep(ref position);
        }
        if (track.Rotation is { } rotations)
        {
            var from = rotation.HasValue ? Bone.LocalRotation : restRotation;
            // The turn from the start's rotation to the present one, in the bone's own axes.
            var turn = Quaternion.Inverse(Rotations.FromEuler(rotations.Evaluate(0))) * Rotations.FromEuler(rotations.Evaluate(time));
            Bone.LocalRotation = from * Quaternion.Slerp(Quaternion.Identity, turn, weight);
            Keep(ref rotation);
        }
        if (track.Scale is { } scales)
        {
            var from = scale.HasValue ? Bone.LocalScale : restScale;
            // Scales multiply: 2 at the start, 3 now and a weight of 0.5 give a factor of 1.25.
            Bone.LocalScale = from * Vector3.Lerp(Vector3.One, scales.Evaluate(time) / scales.Evaluate(0), weight);
            Keep(ref scale);
        }
    }

    public void Clear() => position = rotation = scale = default;

    /// <summary>A second additive clip goes on from what the first has written.</summary>
    private static void Keep(ref Mix mix)
    {
        if (mix.HasValue)
            return;
        // Only HasValue matters here: Write has already run, and Clear drops this value before the
        // next one.
        mix.Add(Vector4.One, 1);
        mix.EndLayer();
    }
}
