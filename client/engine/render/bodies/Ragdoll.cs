/*
 * Turns a posed skeleton into linked physics parts and takes them off again. CheckConsistency
 * lists the parts in bones from the bone fields, and BuildParts works from that list, so a listing
 * with all anchors set must come first. Cleanup goes by the list too and strips whatever physics
 * hangs there, while TakeApart goes by Made, which Add fills. The axes pass from CalculateAxes
 * through PrepareBones into the joints.
 */
using System.Numerics;
using Stage;

namespace BrixEngine;

/// <summary>A figure that can go limp: eleven of its bones get colliders, bodies and joints, and share a mass.</summary>
[BrixGame.ForScripts]
public abstract partial class Ragdoll : Behaviour
{
    public Transform? root, leftHips, leftKnee, rightHips, rightKnee, leftArm, leftElbow, rightArm, rightElbow, middleSpine, head;
    public float totalMass = 20;

    /// <summary>The figure's axes in the pelvis' space.</summary>
    public Vector3 right = Vector3.UnitX, up = Vector3.UnitY, forward = Vector3.UnitZ;

    public bool flipForward;

    /// <summary>
    /// PrepareBones turns right, up and forward into these through the root; without a root the
    /// last values stay.
    /// </summary>
    protected Vector3 worldRight = Vector3.UnitX, worldUp = Vector3.UnitY, worldForward = Vector3.UnitZ;
    protected List<BoneInfo> bones = [];
    protected BoneInfo? rootBone;

    /// <summary>What the builds have added.</summary>
    protected List<Component> Made { get; } = [];

    /// <summary>Lists the parts anew, and answers the first thing that is wrong with them; the empty text if nothing is.</summary>
    public string CheckConsistency()
    {
        PrepareBones();
        var owners = new Dictionary<Transform, BoneInfo>();
        foreach (var bone in bones)
        {
            // Unassigned anchors are passed over here, so a bone used twice is reported before a
            // missing one.
            if (bone.anchor && !owners.TryAdd(bone.anchor!, bone))
                return $"{bone.name} and {owners[bone.anchor!].name} may not be assigned to the same bone.";
        }

        return bones.Find(static bone => !bone.anchor) is { } missing ? $"{missing.name} has not been assigned yet.\n" : "";
    }

    /// <summary>Reads the figure's axes off its skeleton.</summary>
    public void CalculateAxes()
    {
        if (head && root)
            up = CalculateDirectionAxis(root!.ToLocalPoint(head!.Position));
        // Up must be known first, because its share is taken out of the elbow's position. With up
        // (0, 1, 0) an elbow at (0.6, 0.9, 0) leaves (0.6, 0, 0), so right becomes (1, 0, 0);
        // uncut, the height would win.
        if (rightElbow && root)
            right = CalculateDirectionAxis(DecomposeVector(root!.ToLocalPoint(rightElbow!.Position), up).Tangent);
        forward = flipForward ? -Vector3.Cross(right, up) : Vector3.Cross(right, up);
    }

    /// <summary>Takes all joints, bodies and colliders off the parts and off what hangs on them, whoever has put them there.</summary>
    public void Cleanup()
    {
        foreach (var bone in bones.Where(static bone => bone.anchor))
        {
            var thing = bone.anchor!.SceneObject;
            // Collected before anything is destroyed, with joints ahead of the bodies they
            // connect.
            List<Component> physical = [.. thing.GetAllInChildren<Joint>(), .. thing.GetAllInChildren<Body>(), .. thing.GetAllInChildren<Collider>()];
            physical.ForEach(DestroyNow);
        }
        Made.RemoveAll(static part => !part);
    }

    /// <summary>Takes away what the builds have added, and nothing else. The figure stays as it lies.</summary>
    public void TakeApart()
    {
        Made.ForEach(DestroyNow);
        Made.Clear();
    }

    /// <summary>Gives the listed parts their shapes, bodies, joints and masses.</summary>
    protected void BuildParts(bool isProjected)
    {
        BuildCapsules();
        AddBreastColliders();
        AddHeadCollider();
        // Joints look up the bodies of their parents, and the masses start from the densities set
        // here, so bodies precede both.
        BuildBodies();
        BuildJoints(isProjected);
        CalculateMass();
    }

    private void PrepareBones()
    {
        if (root)
            (worldRight, worldUp, worldForward) = (root!.ToWorldDirection(right), root.ToWorldDirection(up), root.ToWorldDirection(forward));

        rootBone = new BoneInfo { name = "Root", anchor = root, density = 2.5f };
        bones = [rootBone];
        var capsule = typeof(CapsuleCollider);
        // A parent is listed before its children. Here the twist runs from -20 to 70 and the swing
        // is 30; the capsule's radius is 0.3 of its length and the density 1.5.
        AddMirroredJoint("Hips", leftHips, rightHips, "Root", new Limb(worldRight, worldForward, -20, 70, 30, capsule, 0.3f, 1.5f));
        AddMirroredJoint("Knee", leftKnee, rightKnee, "Hips", new Limb(worldRight, worldForward, -80, 0, 0, capsule, 0.25f, 1.5f));
        AddJoint("Middle Spine", middleSpine, "Root", new Limb(worldRight, worldForward, -20, 20, 10, null, 1, 2.5f));
        AddMirroredJoint("Arm", leftArm, rightArm, "Middle Spine", new Limb(worldUp, worldForward, -70, 10, 50, capsule, 0.25f, 1));
        AddMirroredJoint("Elbow", leftElbow, rightElbow, "Arm", new Limb(worldForward, worldUp, -90, 0, 0, capsule, 0.2f, 1));
        AddJoint("Head", head, "Middle Spine", new Limb(worldRight, worldForward, -40, 25, 25, null, 1, 1));
    }

    private void AddMirroredJoint(string name, Transform? leftAnchor, Transform? rightAnchor, string parent, Limb limb)
    {
        AddJoint("Left " + name, leftAnchor, parent, limb);
        AddJoint("Right " + name, rightAnchor, parent, limb);
    }

    /// <summary>
    /// For "Left Knee" under "Hips" no bone is called just "Hips", so the second search finds "Left
    /// Hips". A parent not listed yet would end in a null reference.
    /// </summary>
    private void AddJoint(string name, Transform? anchor, string parent, Limb limb)
    {
        var bone = new BoneInfo
        {
            name = name,
            anchor = anchor,
            // A limb hangs on the limb of its own side.
            parent = FindBone(parent) ?? FindBone($"{name.Split(' ')[0]} {parent}"),
        };
        (bone.axis, bone.normalAxis, bone.minLimit, bone.maxLimit, bone.swingLimit, bone.colliderType, bone.radiusScale, bone.density) = limb;
        bone.parent!.children.Add(bone);
        bones.Add(bone);
    }

    private BoneInfo? FindBone(string name) => bones.Find(bone => bone.name == name);

    private T Add<T>(Transform bone) where T : Component, new()
    {
        var part = bone.SceneObject.Add<T>();
        Made.Add(part);
        return part;
    }

    private void BuildBodies()
    {
        // A body that was already there is reused but not entered in Made, so TakeApart leaves it,
        // with its mass changed.
        foreach (var bone in bones)
            (bone.anchor!.Get<Body>() ?? Add<Body>(bone.anchor)).Mass = bone.density;
    }

    private void BuildJoints(bool isProjected)
    {
        foreach (var bone in bones.Where(static bone => bone.parent is not null))
        {
            var joint = bone.joint = Add<Joint>(bone.anchor!);
            // Snaps to the closest of the bone's own axes: (0.1, -0.9, 0.2) becomes (0, -1, 0).
            joint.Axis = CalculateDirectionAxis(bone.anchor!.ToLocalDirection(bone.axis));
            joint.SwingAxis = CalculateDirectionAxis(bone.anchor.ToLocalDirection(bone.normalAxis));
            joint.Connected = bone.parent!.anchor!.Get<Body>();
            (joint.LowTwist, joint.HighTwist, joint.Swing1, joint.Swing2) = (bone.minLimit, bone.maxLimit, bone.swingLimit, 0);
            joint.IsProjected = isProjected;
        }
    }

    private void CalculateMass()
    {
        // Until now each mass is a density. They add up to 16, so a totalMass of 20 gives a scale
        // of 1.25 and a pelvis of 3.125.
        var scale = totalMass / CalculateMassRecurse(rootBone!);
        foreach (var bone in bones)
            bone.anchor!.Get<Body>()!.Mass *= scale;
        // The first pass left sums of densities in summedMass; this one replaces them with scaled
        // masses.
        CalculateMassRecurse(rootBone!);
    }

    private static float CalculateMassRecurse(BoneInfo bone) => bone.summedMass = bone.anchor!.Get<Body>()!.Mass + bone.children.Sum(CalculateMassRecurse);

    /// <summary>
    /// AddJoint takes this apart by position, so the order here must match its tuple; swapped
    /// floats would still compile.
    /// </summary>
    private readonly record struct Limb(Vector3 Twist, Vector3 Swing, float MinLimit, float MaxLimit, float SwingLimit, Type? Collider, float RadiusScale, float Density);
}
