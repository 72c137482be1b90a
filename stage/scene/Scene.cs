namespace Stage;

/// <summary>A loaded scene: a name and its root objects.</summary>
public sealed class Scene(string name)
{
    private readonly List<SceneObject> roots = [];

    public string Name { get; } = name;

    public IReadOnlyList<SceneObject> Roots => roots;

    /// <summary>The slot of the scene's first picture in <see cref="Lightmaps.Table"/>; none for a scene without <see cref="SceneLightmaps"/>.</summary>
    public int? FirstLightmap { get; internal set; }

    internal int IndexOf(SceneObject root) => roots.IndexOf(root);

    /// <summary>Moves a root object here from the scene that has it.</summary>
    internal void Add(SceneObject root)
    {
        var transform = root.Transform;
        if (transform.OwnScene == this)
            return;
        transform.OwnScene?.Remove(root);
        transform.OwnScene = this;
        roots.Add(root);
    }

    internal void Remove(SceneObject root)
    {
        roots.Remove(root);
        root.Transform.OwnScene = null;
    }

    internal void Move(SceneObject root, int index)
    {
        roots.Remove(root);
        roots.Insert(Math.Clamp(index, 0, roots.Count), root);
    }

    internal void DestroyAll()
    {
        while (roots.Count > 0)
        {
            var root = roots[^1];
            StageObject.Destroy(root);
            // One that closes its scene while it is being destroyed is still listed.
            Remove(root);
        }
    }
}
