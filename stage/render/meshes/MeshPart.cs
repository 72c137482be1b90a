namespace Stage;

/// <summary>A run of a mesh's indices.</summary>
public readonly record struct MeshPart(int Start, int Count);
