using System.Numerics;

namespace BrixEngine.Implement;

/// <summary>The pose of a transform at a time, and how it runs on to the next.</summary>
public sealed class BrixCurvKeyFrame
{
    public float Time { get; set; }

    public Vector3 Position { get; set; }

    public Quaternion Rotation { get; set; }

    public Vector3 Scale { get; set; }

    /// <summary>The slope with which a Bezier curve enters the key.</summary>
    public float InTangent { get; set; }

    public float OutTangent { get; set; }

    public BrixCurvInterpolationType PositionInterpolationType { get; set; }

    /// <summary>Rotations know no Bezier curve: they take it as linear.</summary>
    public BrixCurvInterpolationType RotationInterpolationType { get; set; }

    public BrixCurvInterpolationType ScaleInterpolationType { get; set; }
}
