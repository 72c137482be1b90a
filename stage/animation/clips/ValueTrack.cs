namespace Stage;

/// <summary>How a clip changes one number of a component: a sprite's frame, an alpha, a width.</summary>
/// <param name="path">The names down to the object, joined by "/"; empty for the animated object itself.</param>
/// <param name="component">The component's class.</param>
/// <param name="member">The member, with a part of it if it is a colour or vector ("Alpha", "Color.A", "SizeDelta.X").</param>
public sealed class ValueTrack(string path, string component, string member, Curve curve)
{
    public string Path { get; } = path;

    public string Component { get; } = component;

    public string Member { get; } = member;

    public Curve Curve { get; } = curve;
}
