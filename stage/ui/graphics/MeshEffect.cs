namespace Stage;

/// <summary>Changes the triangles of the graphics on its object after they were filled.</summary>
public abstract class MeshEffect : Behaviour
{
    public abstract void Modify(MeshBuilder mesh);

    protected internal override void OnEnable() => MarkGraphics();

    protected internal override void OnDisable() => MarkGraphics();

    /// <summary>Has the graphics filled anew; for changed settings.</summary>
    protected void MarkGraphics()
    {
        if (!IsCreated)
            return;
        foreach (var component in SceneObject.ComponentList)
            (component as Graphic)?.MarkVerticesDirty();
    }

    protected void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        MarkGraphics();
    }
}
