/*
 * Gives each line a scene object of its own, whose behaviour destroys it once the frame count has
 * moved on.
 */
using System.Numerics;
using Stage;

namespace BrixEngine.Implement;

/// <summary>A line that is seen for one frame.</summary>
public sealed class DebugLine : Behaviour
{
    private const float Width = 0.02f;

    private int drawnIn;

    public static void Draw(Vector3 from, Vector3 to, Color color)
    {
        var holder = new SceneObject("debug line");
        var line = holder.Add<LineRenderer>();
        (line.Points, line.StartWidth, line.EndWidth, line.StartColor, line.EndColor) = ([from, to], Width, Width, color, color);
        holder.Add<DebugLine>().drawnIn = Time.FrameCount;
    }

    protected override void OnUpdate()
    {
        // Strictly greater, so an update still within the drawing frame keeps the line: drawn in
        // 10, it goes at 11.
        if (Time.FrameCount > drawnIn)
            Destroy(SceneObject);
    }
}
