using System.Numerics;
using Stage;

namespace BrixEngine;

/// <summary>A ragdoll whose bones are named on its template, and which can keep the shapes of one pose for a fall out of any other.</summary>
[BrixGame.ForScripts]
public sealed class MyRagdoll : Ragdoll
{
    /// <summary>What the names of the bones begin with.</summary>
    public string rootName = "Bip01 Pelvis";
    public string leftHipsName = "Bip01 L Thigh", leftKneeName = "Bip01 L Calf", leftFootName = "Bip01 L Foot";
    public string rightHipsName = "Bip01 R Thigh", rightKneeName = "Bip01 R Calf", rightFootName = "Bip01 R Foot";
    public string leftArmName = "Bip01 L UpperArm", leftElbowName = "Bip01 L Forearm";
    public string rightArmName = "Bip01 R UpperArm", rightElbowName = "Bip01 R Forearm";
    public string middleSpineName = "Bip01 Spine1", headName = "Bip01 Head";

    public Transform? leftFoot, rightFoot;

    /// <summary>Wishes for the next frame: to fall from a push against <see cref="dir"/>, and to stand again.</summary>
    public bool addForce, reset;

    public float force = 10000;
    public Vector3 dir = Vector3.UnitZ;

    /// <summary>The settings that <see cref="Build"/> has kept, by the names of their bones.</summary>
    public readonly Dictionary<string, string> capsuleDic = [], jointDic = [], rigidbodyDic = [], boxDic = [], sphereDic = [];

    /// <summary>Whether the last build only kept settings.</summary>
    [NoTemplate]
    public bool editorBuild;

    private bool HasAllBones =>
        root && leftHips && leftKnee && leftFoot && rightHips && rightKnee && rightFoot && leftArm && leftElbow && rightArm && rightElbow && middleSpine && head;

    /// <summary>Lets the figure go limp; answers false when a bone is missing.</summary>
    public bool Init(float mass)
    {
        totalMass = mass;
        if (!InitToData(build: false))
            return false;

        InitFromData();
        return true;
    }

    /// <summary>Measures the figure in its present pose and keeps the settings; it stays as it is.</summary>
    public void Build()
    {
        CleanUpData();
        InitToData(build: true);
    }

    /// <param name="build">Whether the parts are only made to be written down.</param>
    public bool InitToData(bool build)
    {
        editorBuild = build;
        if (!root)
            FindBones();
        if (!HasAllBones)
        {
            Log.Error(Name + " 's bones name is not correct.");
            return false;
        }

        if (!build)
            Get<ClipPlayer>()?.Enabled = false;
        var problem = CheckConsistency();
        CalculateAxes();
        if (problem.Length > 0)
            Log.Error("Drag all bones from the hierarchy into their slots.\nMake sure your character is in T-Stand.\n");

        Cleanup();
        BuildParts(isProjected: true);
        if (build)
            WriteDown();
        return true;
    }

    /// <summary>Gives the parts the settings that were kept; answers false when there are none.</summary>
    public bool InitFromData()
    {
        if (capsuleDic.Count == 0)
            return false;

        foreach (var bone in SceneObject.GetAllInChildren<Transform>(includeInactive: true))
        {
            Fill<CapsuleCollider>(bone, capsuleDic, RagdollUtil.Fill);
            Fill<Joint>(bone, jointDic, RagdollUtil.Fill);
            Fill<BoxCollider>(bone, boxDic, RagdollUtil.Fill);
            Fill<SphereCollider>(bone, sphereDic, RagdollUtil.Fill);
        }

        return true;
    }

    public void CleanUpData()
    {
        foreach (var records in (Dictionary<string, string>[])[capsuleDic, jointDic, rigidbodyDic, sphereDic, boxDic])
            records.Clear();
    }

    /// <summary>Pushes the chest for one step.</summary>
    public void AddForce(Vector3 direction, float force) => middleSpine?.Get<Body>()?.AddForce(direction.Unit() * force);

    /// <summary>Takes the ragdoll apart and lets the figure move again; answers false when a bone is missing.</summary>
    public bool Destroy()
    {
        if (!HasAllBones)
            return false;

        Cleanup();
        if (Get<ClipPlayer>() is { } animation)
        {
            animation.Enabled = true;
            animation.Play();
            // Whether somebody looks or not: a figure that lies out of sight must come back into it.
            animation.Sample();
        }

        return true;
    }

    protected override void OnUpdate()
    {
        if (addForce && Init(totalMass))
            AddForce(Vector3.Transform(-Transform.Forward, Rotations.Look(dir)), force);
        if (reset)
            Destroy();
        (addForce, reset) = (false, false);
    }

    private static void Fill<T>(Transform bone, Dictionary<string, string> records, Action<T, string> fill) where T : Component
    {
        if (records.TryGetValue(bone.Name, out var record) && bone.Get<T>() is { } part)
            fill(part, record);
    }

    private void FindBones()
    {
        var all = SceneObject.GetAllInChildren<Transform>(includeInactive: true);
        (root, middleSpine, head) = (Find(rootName), Find(middleSpineName) ?? middleSpine, Find(headName) ?? head);
        (leftHips, leftKnee, leftFoot) = (Find(leftHipsName) ?? leftHips, Find(leftKneeName) ?? leftKnee, Find(leftFootName) ?? leftFoot);
        (rightHips, rightKnee, rightFoot) = (Find(rightHipsName) ?? rightHips, Find(rightKneeName) ?? rightKnee, Find(rightFootName) ?? rightFoot);
        (leftArm, leftElbow) = (Find(leftArmName) ?? leftArm, Find(leftElbowName) ?? leftElbow);
        (rightArm, rightElbow) = (Find(rightArmName) ?? rightArm, Find(rightElbowName) ?? rightElbow);

        Transform? Find(string beginning) => all.FindLast(bone => bone.Name.StartsWith(beginning, StringComparison.Ordinal));
    }

    private void WriteDown()
    {
        foreach (var part in Made)
        {
            var (records, record) = part switch
            {
                CapsuleCollider capsule => (capsuleDic, RagdollUtil.ToString(capsule)),
                Joint joint => (jointDic, RagdollUtil.ToString(joint)),
                BoxCollider box => (boxDic, RagdollUtil.ToString(box)),
                SphereCollider sphere => (sphereDic, RagdollUtil.ToString(sphere)),
                _ => (null, ""),
            };
            records?[part.Name] = record;
        }

        Cleanup();
    }
}
