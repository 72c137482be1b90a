/*
 * Passes edits of a scene object on to an animation key by comparing the object's local pose each
 * update with the last pose it knows. The setters move the object and that remembered pose
 * together, so their moves don't count as edits.
 */
using System.Numerics;
using Stage;

namespace BrixEngine.Implement;

/// <summary>A handle for one key: whoever moves the object changes the key.</summary>
public sealed class BrixCurvKeyFrameGO : Behaviour
{
    private Vector3 oldPos;
    private Vector3 oldScale;
    private Quaternion oldRot;

    [NoTemplate]
    public BrixCurvKeyFrame? Keyframe { get; set; }

    /// <summary>Moves the handle without changing the key.</summary>
    public void SetPosition(Vector3 pos) => Transform.LocalPosition = oldPos = pos;

    public void SetRotation(Quaternion rot)
    {
        // Read back, so that OnUpdate compares with exactly what the transform reports.
        Transform.LocalRotation = rot;
        oldRot = Transform.LocalRotation;
    }

    public void SetScale(Vector3 scale) => Transform.LocalScale = oldScale = scale;

    protected override void OnUpdate()
    {
        // The remembered pose isn't refreshed meanwhile, so earlier moves reach a key assigned
        // later.
        if (Keyframe is null)
            return;

        if (Transform.LocalPosition != oldPos)
            Keyframe.Position = oldPos = Transform.LocalPosition;

        if (Transform.LocalRotation != oldRot)
            Keyframe.Rotation = oldRot = Transform.LocalRotation;

        if (Transform.LocalScale != oldScale)
            Keyframe.Scale = oldScale = Transform.LocalScale;
    }
}
