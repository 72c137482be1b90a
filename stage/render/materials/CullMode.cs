namespace Stage;

/// <summary>Which side of its triangles a pass leaves out.</summary>
public enum CullMode
{
    None,
    Back,
    Front,
}
