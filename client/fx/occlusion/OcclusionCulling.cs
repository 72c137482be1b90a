using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>Beside a camera: switches off the parts of the scene that it has not seen for five seconds. It looks with a few rays a frame.</summary>
[ForScripts]
public sealed class OcclusionCulling : Behaviour
{
    private const int sampleTotal = 50000;

    /// <summary>A part goes off in the frames in which it has been unseen for between these seconds.</summary>
    private const float HiddenAfter = 5, HiddenUntil = 5.1f;

    /// <summary>The rays look wider and farther than the camera: what is about to come into view is there in time.</summary>
    private const float MoreDegrees = 15, MoreDistance = 200;

    public int layerMsk;

    /// <summary>Rays a frame.</summary>
    public int sampleCount = 100;

    public Transform? LODRoots;

    /// <summary>The parts that count from the start. Others do once a ray has met them.</summary>
    public List<Transform> all = [];

    public bool debug;

    /// <summary>When each part was last seen.</summary>
    private readonly Dictionary<Transform, double> hits = [];
    private readonly Dictionary<Transform, Renderer[]> mOccludeRenders = [];
    private float[] samplesX = [], samplesY = [];
    private int sampleIndex;
    private Camera? rayCaster;

    /// <summary>The part that was last met in this frame.</summary>
    private Transform? prev;

    protected override void OnStart()
    {
        if (Get<Camera>() is not { } camera)
        {
            Enabled = false;
            return;
        }

        MakeRayCaster(camera);
        (samplesX, samplesY) = (new float[sampleTotal], new float[sampleTotal]);
        for (var i = 0; i < sampleTotal; i++)
            (samplesX[i], samplesY[i]) = (Random.Shared.NextSingle(), Random.Shared.NextSingle());

        foreach (var unit in all.Where(static unit => unit && unit.GetInChildren<Collider>() is not null))
        {
            hits[unit] = Time.Now;
            GetRenderers(unit);
        }
    }

    protected override void OnEnable()
    {
        // All parts are on again, and one that has been unseen for long would never go off.
        foreach (var unit in hits.Keys)
            hits[unit] = Time.Now;
    }

    protected override void OnUpdate()
    {
        foreach (var (unit, last) in hits)
        {
            if (Time.Now - last is > HiddenAfter and < HiddenUntil)
                Show(unit, false);
        }

        Sample();
    }

    protected override void OnDisable()
    {
        foreach (var unit in all)
            unit?.SceneObject.SetActive(true);

        foreach (var unit in hits.Keys)
            Show(unit, true);
    }

    private void MakeRayCaster(Camera camera)
    {
        rayCaster = new SceneObject("RayCaster", SceneObject).Add<Camera>();
        (rayCaster.Enabled, rayCaster.Clear, rayCaster.CullingMask) = (false, CameraClear.Nothing, 0);
        (rayCaster.Near, rayCaster.Far, rayCaster.FieldOfView) = (camera.Near, camera.Far + MoreDistance, camera.FieldOfView + MoreDegrees);
    }

    private void Sample()
    {
        var eye = rayCaster!.Transform.Position;
        prev = null;
        for (var i = 0; i < sampleCount; i++)
        {
            var end = rayCaster.ViewportToWorld(new Vector3(samplesX[sampleIndex], samplesY[sampleIndex], rayCaster.Far));
            sampleIndex = (sampleIndex + 1) % sampleTotal;
            if (debug)
                DebugView.DrawLine(eye, end, Color.White);

            // What is transparent just now hides nothing.
            if (Look(eye, end, layerMsk)?.SceneObject.Layer == LayerDef.SeenThrough)
                Look(eye, end, layerMsk & ~(1 << LayerDef.SeenThrough));
        }
    }

    /// <summary>Shows the part that the line meets first, and answers what it has met.</summary>
    private Collider? Look(Vector3 eye, Vector3 end, int layers)
    {
        if (!Physics.CastLine(eye, end, out var hit, layers))
            return null;

        if (LodRoots.GetLODRootParent(hit.Collider.Transform, LODRoots) is { } unit && unit != prev)
        {
            hits[unit] = Time.Now;
            Show(unit, true);
            prev = unit;
        }

        return hit.Collider;
    }

    private void Show(Transform unit, bool on)
    {
        foreach (var renderer in GetRenderers(unit))
            renderer.Enabled = on;
    }

    private Renderer[] GetRenderers(Transform unit) =>
        mOccludeRenders.TryGetValue(unit, out var known) ? known : mOccludeRenders[unit] = [.. unit.SceneObject.GetAllInChildren<Renderer>(includeInactive: true)];
}
