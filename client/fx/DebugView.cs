using System.Numerics;
using BrixEngine.Implement;
using Stage;

namespace BrixGame;

/// <summary>Lines that explain a scene to its developer. The player never sees them.</summary>
[ForScripts]
public static class DebugView
{
    public static bool IsOn { get; set; }

    public static void DrawLine(Vector3 from, Vector3 to, Color color)
    {
        if (IsOn)
            DebugLine.Draw(from, to, color);
    }
}
