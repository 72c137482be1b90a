/*
 * A nested record that templates fill with text, points and an object reference.
 */
using System.Numerics;
using Stage;

namespace Tests.Content;

[TemplateRecord]
public sealed class Route
{
    public string To = "";
    public List<Vector3> Points = [];
    public SceneObject? Stop;
}
