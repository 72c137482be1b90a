namespace Stage;

/// <summary>How a clip moves one object below the animated one.</summary>
/// <param name="path">The names down to the object, joined by "/"; empty for the animated object itself.</param>
public sealed class BoneTrack(string path)
{
    public string Path { get; } = path;

    public VectorCurve? Position { get; init; }

    /// <summary>Euler degrees, so that a wheel can turn more than once between two keys.</summary>
    public VectorCurve? Rotation { get; init; }

    public VectorCurve? Scale { get; init; }
}
