using System.Collections;
using Stage;

namespace BrixEngine;

/// <summary>Leaves frozen copies of a figure behind, which fade. They go with it.</summary>
public sealed class Ghost : Behaviour
{
    public SkinnedMeshRenderer[] mRenders = [];

    /// <summary>The copies fade by their vertex colours, so it should show black as nothing.</summary>
    public Material? mMaterial;

    /// <summary>Seconds in which one copy fades.</summary>
    public float mClearTime = 0.5f;

    /// <summary>Seconds for which copies are made.</summary>
    public float mTimeLong = 1;

    public float mTimeInterval = 0.02f;

    private readonly List<SceneObject> cacheGo = [];
    private readonly List<Mesh> meshes = [];
    private readonly Stack<Mesh> faded = [];

    /// <summary>Begins to make copies, beside those of earlier calls.</summary>
    public void Active()
    {
        if (mTimeInterval <= 0)
        {
            Log.Error($"{SceneObject.Path}: after-images need an interval above 0");
            return;
        }

        if (!SceneObject.ActiveInHierarchy)
            return;

        foreach (var source in mRenders)
            StartRoutine(Active(source));
    }

    /// <summary>A copy of the renderer as it stands now.</summary>
    public SceneObject CreateGhost(SkinnedMeshRenderer srcRender)
    {
        if (!faded.TryPop(out var mesh))
            meshes.Add(mesh = new Mesh("yingzi") { IsDynamic = true });

        srcRender.Bake(mesh);
        var copy = new SceneObject("yingzi");
        var renderer = copy.Add<MeshRenderer>();
        (renderer.Mesh, renderer.SharedMaterial) = (mesh, mMaterial);
        var source = srcRender.Transform;
        (copy.Transform.Position, copy.Transform.Rotation, copy.Transform.LocalScale) = (source.Position, source.Rotation, source.WorldScale);
        return copy;
    }

    protected override void OnDisable()
    {
        // On an object that is switched off the fading has ended, and the copies would stay.
        if (!SceneObject.ActiveInHierarchy)
            cacheGo.ForEach(Destroy);
    }

    protected override void OnDestroy()
    {
        cacheGo.ForEach(Destroy);
        cacheGo.Clear();
        meshes.ForEach(Destroy);
    }

    private IEnumerator Active(SkinnedMeshRenderer source)
    {
        var interval = Wait.Seconds(mTimeInterval);
        for (var left = (int)(mTimeLong / mTimeInterval); left > 0 && source; left--)
        {
            var copy = CreateGhost(source);
            cacheGo.Add(copy);
            StartRoutine(DestroyGhost(copy.Get<MeshRenderer>()!));
            yield return interval;
        }
    }

    private IEnumerator DestroyGhost(MeshRenderer srcMesh)
    {
        var mesh = srcMesh.Mesh!;
        if (mesh.Colors.Length != mesh.Vertices.Length)
            mesh.Colors = new Color32[mesh.Vertices.Length];

        for (var left = mClearTime; left > 0;)
        {
            left -= Time.Delta;
            var light = MathF.Max(0, left / mClearTime);
            Array.Fill(mesh.Colors, (Color32)new Color(light, light, light));
            mesh.MarkChanged();
            yield return Wait.EndOfFrame;
        }

        Destroy(srcMesh.SceneObject);
        faded.Push(mesh);
    }
}
