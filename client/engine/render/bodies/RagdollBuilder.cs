using Stage;

namespace BrixEngine.Editor.BrixEngine.util;

/// <summary>Makes a ragdoll of a figure whose bones have the usual names.</summary>
public sealed class RagdollBuilder : Ragdoll
{
    /// <summary>The bones that were found, for whoever pushes them.</summary>
    [NoTemplate]
    public Transform[] parts = [];

    /// <summary>Adds colliders, bodies and joints; nothing at all if a bone is missing.</summary>
    public void RagdollBuild()
    {
        CollectBones();
        CheckConsistency();
        if (bones.Exists(static bone => !bone.anchor))
            return;

        BuildParts(isProjected: false);
    }

    private void CollectBones() => parts = [.. SceneObject.GetAllInChildren<Transform>().Where(Take)];

    private bool Take(Transform bone) => bone.Name switch
    {
        "Bip01 Pelvis" => root = bone,
        "Bip01 L Thigh" => leftHips = bone,
        "Bip01 L Calf" => leftKnee = bone,
        "Bip01 R Thigh" => rightHips = bone,
        "Bip01 R Calf" => rightKnee = bone,
        "Bip01 L UpperArm" => leftArm = bone,
        "Bip01 L Forearm" => leftElbow = bone,
        "Bip01 R UpperArm" => rightArm = bone,
        "Bip01 R Forearm" => rightElbow = bone,
        "Bip01 Spine1" => middleSpine = bone,
        "Bip01 Head" => head = bone,
        _ => null,
    };
}
