/*
 * Casts a ray along the camera's line of sight and collects in inTheWay the parts that stand
 * nearer than the target. Their materials get the transparent shaders and their colliders change
 * layer; each other part handled before is then made solid again. Materials and colliders are
 * gathered once for each part, and the material cache also serves as the list of what may need
 * restoring. OnUpdate does this only after the camera or the target has moved, and OnDisable
 * restores everything.
 */
using System.Numerics;
using BrixEngine;
using Stage;

namespace BrixGame;

/// <summary>Makes the parts of the scene transparent that stand between the main camera and whom it follows.</summary>
public sealed class OcclusionTransparent : Behaviour
{
    private const float Reach = 100;
    private const float Alpha = 0.1f;
    /// <summary>
    /// The root of 1e-10 is 0.00001, so smaller moves than that count as standing still.
    /// </summary>
    private const float LeastMoveSquared = 1e-10f;

    private static readonly int AlphaID = ShaderProperty.Number("_Alpha");

    public Transform? LODRoots;

    /// <summary>Each solid shader has its transparent form at the same place of the other list. Materials with other shaders stay as they are.</summary>
    public Shader[] mNormalShaders = [], mTransparentShaders = [];

    /// <summary>
    /// Filled when a part is first in the way, and kept after it is solid again. ShowOthers
    /// restores only what has an entry here.
    /// </summary>
    private readonly Dictionary<SceneObject, List<Material>> mOccludeMats = [];
    private readonly Dictionary<SceneObject, Collider[]> mOccludeColliders = [];
    private readonly List<RayHit> hits = [];
    private readonly HashSet<SceneObject> inTheWay = [];
    private Transform? mCameraTransform;
    private CameraControl? mCameraControl;
    private Vector3 mLastCamPos, mLastLookPos;

    protected override void OnStart()
    {
        // Counterpart uses an index from one list in the other, so unequal lengths could reach
        // past the end.
        if (mNormalShaders.Length == 0 || mNormalShaders.Length != mTransparentShaders.Length)
            Enabled = false;

        mCameraControl = Camera.Main?.Get<CameraControl>();
        mCameraTransform = mCameraControl?.Transform;
    }

    protected override void OnUpdate()
    {
        if (mCameraControl is not { IsDestroyed: false, LookAt: { IsDestroyed: false } lookAt } rig || !rig.FollowTarget.mTarget)
            return;

        var (look, eye) = (lookAt.Position, mCameraTransform!.Position);
        // The stored positions change only when this check is passed, so a slow drift adds up
        // until it counts.
        if (Vector3.DistanceSquared(look, mLastLookPos) < LeastMoveSquared && Vector3.DistanceSquared(eye, mLastCamPos) < LeastMoveSquared)
            return;

        (mLastLookPos, mLastCamPos) = (look, eye);
        FindOccluders(eye, TargetDistance(rig, eye));
        foreach (var thing in inTheWay)
        {
            Hide(CollectMaterials(thing));
            EnableColliders(thing, false);
        }

        ShowOthers();
    }

    protected override void OnDisable()
    {
        inTheWay.Clear();
        // With inTheWay empty, nothing is skipped and every part known so far becomes solid.
        ShowOthers();
        // Switched on again, it looks even if nobody has moved.
        (mLastLookPos, mLastCamPos) = (default, default);
    }

    /// <summary>
    /// A shader at index 2 of one list yields index 2 of the other; one that is not listed gives
    /// null, and the callers leave the material alone.
    /// </summary>
    private static Shader? Counterpart(Shader shader, Shader[] among, Shader[] others) => Array.IndexOf(among, shader) is >= 0 and var at ? others[at] : null;

    /// <summary>The follower's distance is true only while it moves the camera.</summary>
    private static float TargetDistance(CameraControl rig, Vector3 eye) => rig.CurCameraBehaviourType == ECameraBehaviourType.EFollow
        ? rig.FollowTarget.CurDistance
        : Vector3.Dot(rig.FollowTarget.TrueTargetPos - eye, rig.Transform.Forward);

    /// <summary>The ray comes from afar towards the camera: so it meets what the camera stands in, too.</summary>
    private void FindOccluders(Vector3 eye, float distance)
    {
        var forward = mCameraTransform!.Forward;
        // Hidden parts lie on SeenThrough, so the ray must include that layer: otherwise the next
        // look would miss them and ShowOthers would make them solid while still in the way.
        Physics.CastAll(new Ray(eye + forward * Reach, -forward), hits, Reach, 1 << LayerDef.SeenThrough | 1 << LayerDef.COLLIDER);
        inTheWay.Clear();
        foreach (var hit in hits)
        {
            // Distances count from the far end: a hit at 70 lies 30 before the camera, and is in
            // the way of a target at 40 but not of one at 20. The bounds test also takes a
            // collider around the camera whose met side lies beyond the target.
            var isOccluder = hit.Collider.Bounds.Contains(eye) || Reach - hit.Distance < distance;
            if (isOccluder && LodRoots.GetLODRootParent(hit.Collider.Transform, LODRoots) is { } root)
                inTheWay.Add(root.SceneObject);
        }
    }

    /// <summary>Makes all solid again that is not in the way.</summary>
    private void ShowOthers()
    {
        foreach (var (thing, materials) in mOccludeMats)
        {
            if (inTheWay.Contains(thing))
                continue;

            Show(materials);
            EnableColliders(thing, true);
        }
    }

    private void Hide(List<Material> materials)
    {
        foreach (var material in materials)
        {
            // Parts that stay in the way come here on every look; a material already swapped
            // normally finds no counterpart and is passed over.
            if (GetTransparentShader(material.Shader) is not { } shader)
                continue;

            material.Shader = shader;
            material.Set(AlphaID, Alpha);
        }
    }

    private void Show(List<Material> materials)
    {
        foreach (var material in materials)
            material.Shader = GetNormalShader(material.Shader) ?? material.Shader;
    }

    private Shader? GetTransparentShader(Shader shader) => Counterpart(shader, mNormalShaders, mTransparentShaders);

    private Shader? GetNormalShader(Shader shader) => Counterpart(shader, mTransparentShaders, mNormalShaders);

    private List<Material> CollectMaterials(SceneObject thing) => mOccludeMats.TryGetValue(thing, out var known)
        ? known
        : mOccludeMats[thing] = [.. thing.GetAllInChildren<Renderer>(includeInactive: true).Select(static renderer => renderer.Material).OfType<Material>()];

    private Collider[] CollectColliders(SceneObject thing) =>
        mOccludeColliders.TryGetValue(thing, out var known) ? known : mOccludeColliders[thing] = [.. thing.GetAllInChildren<Collider>(includeInactive: true)];

    /// <summary>
    /// Colliders are not switched off, only moved between the two layers that the ray looks at.
    /// </summary>
    private void EnableColliders(SceneObject thing, bool enable)
    {
        foreach (var collider in CollectColliders(thing))
            collider.SceneObject.Layer = enable ? LayerDef.COLLIDER : LayerDef.SeenThrough;
    }
}
